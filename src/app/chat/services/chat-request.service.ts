/*
 * Turns an operation and the caller's details into one request body about the number of the
 * current chat. That number is read anew on each call, so the phone has to be set before a request
 * is built.
 */
import { Service, inject } from '@angular/core';
import { Environment } from '../../core/common/environment';
import { StorageService } from '../../core/storage/storage.service';
import { PUSH_ID } from '../../device/notifications/push-notification.service';
import { ChatRequest, ChatRequestData } from '../tables/chat-protocol';
import { ChatPartiesService } from './chat-parties.service';

/** Builds the requests to the support centre. */
@Service()
export class ChatRequestService {
  private readonly parties = inject(ChatPartiesService);
  private readonly storage = inject(StorageService);

  /** `position` is the index of the last event that is known. */
  create(
    operation: ChatRequest,
    details: Pick<ChatRequestData, 'transcriptPosition' | 'secureKey' | 'message'>,
  ): ChatRequestData {
    // The rest, which is the key and the message, is spread in at the end, so a detail that the
    // caller leaves out adds no field to the request.
    const { transcriptPosition, ...others } = details;
    const number = this.parties.chatNumber;
    return {
      operation,
      id: number,
      nickname: number,
      transcriptPosition,
      userData: {
        interests: 'javascript',
        push_notification_type: 'customhttp',
        push_notification_deviceid: this.storage.get<string>(PUSH_ID) ?? '',
        FirstName: number,
        PhoneNumber: number,
        ChildNumber: '',
        Version: Environment.version,
      },
      ...others,
    };
  }
}
