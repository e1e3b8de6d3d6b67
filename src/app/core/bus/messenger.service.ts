/*
 * Holds the latest message view and gives it to each new subscriber at once, then passes on every
 * change.
 */
import { Service } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { ResultState } from '../tables/process';
import { MessageView } from './messages';

/** The message strip at the top of every page. */
@Service()
export class MessengerService {
  private readonly messageView$ = new BehaviorSubject<MessageView>({
    message: '',
    icon: null,
    style: ResultState.DEFAULT,
  });

  setMessageView(
    message: string,
    icon: string | null = null,
    style: ResultState = ResultState.DEFAULT,
  ): void {
    // Replaces the whole view: a call with only a message also resets the icon and the style to
    // their defaults.
    this.messageView$.next({ message, icon, style });
  }

  getMessageView(): Observable<MessageView> {
    return this.messageView$.asObservable();
  }
}
