import { Service, inject } from '@angular/core';
import { Observable, defer, of } from 'rxjs';
import { formatMoment } from '../common/dates';
import { Environment } from '../common/environment';
import { phoneWithCountryCode } from '../common/phone-number';
import { HTTP_PATHS } from '../middleware/http-paths';
import { TransporterService } from '../middleware/transporter.service';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { PatchOp } from '../tables/customer';
import { ChannelId, ContentType, HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { StorageKey } from '../tables/storage-key';

/** Tells the operator where this phone takes pushes, and what became of them. */
@Service()
export class PushIdOperationService {
  private readonly transporter = inject(TransporterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  /** Registers or replaces the push token. Nothing is sent while the device or the token is not known. */
  patch(op: PatchOp, token: string): Observable<unknown> {
    return defer(() => {
      const device = this.storage.get<{ identifier?: string }>(StorageKey.DEVICE_ID)?.identifier;
      if (!device || !op || !token) return of(null);
      const name = `${MwProfile.REGISTRATION_TOKEN}:${ChannelId.CHANNEL_ID}:${device}`;
      return this.transporter.of(HttpMethod.PATCH, {
        url: `${HTTP_PATHS.CUSTOMER}/self`,
        headers: {
          Profile: MwProfile.PUSH_ID,
          accept: ContentType.JSON,
          'Content-Type': ContentType.JSON_PATCH,
        },
        body: [{ op, path: '/characteristic/-', value: { name, value: token } }],
        isParentRequest: true,
      });
    });
  }

  /** Answers a marketing push. */
  sendPushResponse(result: string, qualificationId: string): Observable<unknown> {
    return defer(() => {
      const profile = MwProfile.RTM_PUSH;
      const now = formatMoment(new Date());
      return this.transporter.of(HttpMethod.POST, {
        url: `${Environment.rkUrl}/interaction/api/partyInteractionManagement/v1/partyInteraction?profile=${profile}`,
        headers: { profile, 'Content-Type': ContentType.JSON },
        body: {
          '@type': 'promotionQualificationResponse',
          interactionDate: { startDateTime: now, endDateTime: now },
          status: 'CLOSED',
          relatedParty: [{ id: phoneWithCountryCode(this.session.getParentSession()), role: 'customer' }],
          channel: [{ id: ChannelId.CHANNEL_ID }],
          promotionQualificationResponseItem: [
            { responseItemResult: result, promotionQualification: { id: qualificationId } },
          ],
        },
        isParentRequest: true,
      });
    });
  }
}
