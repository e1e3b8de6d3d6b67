import { ResultState } from '../tables/process';

/** A place on the current page, and how many milliseconds the way there takes. */
export interface ScrollPoint {
  readonly x: number;
  readonly y: number;
  readonly duration: number;
}

/** A tab of the products page, and what it is filtered by. */
export interface ProductsTabData {
  readonly tab: string;
  readonly zone?: string;
  readonly categoryType?: string;
}

/** The kind of a target, such as "chat", and the id of what to open there. */
export interface RedirectUrlData {
  readonly name: string;
  readonly value: string;
}

/** A link by which the operator's web site opened the app. */
export interface WebsiteRedirection {
  readonly url: string;
  readonly baseUrl: string;
  readonly params: readonly string[];
}

export interface AppState {
  readonly isActive: boolean;
}

/** The strip at the top; without a message it is hidden. */
export interface MessageView {
  readonly message: string;
  readonly icon: string | null;
  readonly style: ResultState;
}
