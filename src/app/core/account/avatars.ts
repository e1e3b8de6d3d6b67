/*
 * Collects pictures one by one into a single signal: every new list of numbers is run through, and
 * each picture is merged into a fresh record when it arrives.
 */
import { Signal, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { filter, from, map, mergeMap, switchMap } from 'rxjs';
import { RelatedPartyEntry } from './related-party';
import { RelatedPartyService } from './related-party.service';

/** The pictures of the numbers by their ids, as they arrive. */
export function injectAvatars(
  phones: Signal<readonly RelatedPartyEntry[]>,
): Signal<Readonly<Record<string, string>>> {
  const relatedParty = inject(RelatedPartyService);
  const avatars = signal<Readonly<Record<string, string>>>({});
  // Needs an injection context. A new list replaces only the running through of the old one:
  // pictures already asked for still arrive, as `mergeMap` keeps their requests.
  toObservable(phones)
    .pipe(
      switchMap((entries) => from(entries.filter(({ id }) => id))),
      filter(({ id }) => !(id in avatars())),
      mergeMap(({ id }) => relatedParty.getAvatar(id).pipe(map((picture) => ({ [id]: picture })))),
      takeUntilDestroyed(),
    )
    .subscribe((avatar) => avatars.update((known) => ({ ...known, ...avatar })));
  return avatars;
}
