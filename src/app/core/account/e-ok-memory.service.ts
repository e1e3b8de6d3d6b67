import { Service, inject } from '@angular/core';
import { parseMoment } from '../common/dates';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { EOkIssue, ScheduledIssue } from '../tables/e-ok';

const SOLVED_ISSUES = 'e_ok_solved_issues';
const WARNING_HEIGHT = 'e_ok_warning_height';
/** One list for all numbers, which outlives the sign-out. */
const SCHEDULED_ISSUES = 'e_ok_scheduled_issues';

interface SolvedIssue {
  readonly title: string;
  readonly cachedTill: string;
}

interface ScheduledIssueGroup {
  readonly session: string | null;
  readonly issues: readonly ScheduledIssue[];
}

/** What the subscriber has dealt with, and what will need attention some day; for each number of its own. */
@Service()
export class EOkMemoryService {
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  /** An issue that was dealt with stays away for as long as it said itself. */
  isSolved({ title }: EOkIssue): boolean {
    return this.solved.some((issue) => issue.title === title);
  }

  remember({ title, validFor }: EOkIssue): void {
    if (!validFor) return;
    const others = this.solved.filter((issue) => issue.title !== title);
    this.storage.set(this.solvedKey, [...others, { title, cachedTill: validFor }]);
  }

  addIssueToSchedule(issue: ScheduledIssue): void {
    this.schedule((issues) => [...issues, issue]);
  }

  getScheduledIssueById(id: string): ScheduledIssue | undefined {
    return this.groups
      .find(({ session }) => session === this.session.getSession())
      ?.issues.find((issue) => issue.id === id);
  }

  removeScheduledIssueById(id: string): void {
    this.schedule((issues) => issues.filter((issue) => issue.id !== id));
  }

  /** How much room the warning took with which the last visit to the home page ended, in pixels; 0 without one. */
  get warningHeight(): number {
    return this.storage.get<number>(this.warningKey) ?? 0;
  }

  set warningHeight(height: number) {
    this.storage.set(this.warningKey, height);
  }

  private get warningKey(): string {
    return `${this.session.getSession()}.${WARNING_HEIGHT}`;
  }

  private get solvedKey(): string {
    return `${this.session.getSession()}.${SOLVED_ISSUES}`;
  }

  private get solved(): readonly SolvedIssue[] {
    const stored = this.storage.get<SolvedIssue[]>(this.solvedKey) ?? [];
    return stored.filter(({ cachedTill }) => parseMoment(cachedTill).getTime() > Date.now());
  }

  private get groups(): readonly ScheduledIssueGroup[] {
    return this.storage.get<ScheduledIssueGroup[]>(SCHEDULED_ISSUES) ?? [];
  }

  private schedule(change: (issues: readonly ScheduledIssue[]) => readonly ScheduledIssue[]): void {
    const session = this.session.getSession();
    const own = this.groups.find((group) => group.session === session)?.issues ?? [];
    const others = this.groups.filter((group) => group.session !== session);
    this.storage.set(SCHEDULED_ISSUES, [...others, { session, issues: change(own) }]);
  }
}
