import { Observable } from 'rxjs';

/**
 * Opens the bubble of one kind on an element, at once. The stream ends when the bubble has closed and what the answer
 * asks for is done; a bubble that another one pushed away has no result, and its stream ends in the same turn.
 */
export type VoiceOpening = (host: HTMLElement) => Observable<unknown>;
