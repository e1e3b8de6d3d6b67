import {
  EOK_CATEGORY_BONUSES,
  EOK_CATEGORY_INTERNET,
  EOK_CATEGORY_PHONE,
  EOK_CATEGORY_TARIFF,
  EOkAction,
} from '../../core/tables/e-ok';
import { nextIssue } from './next-issue';

const issue = (title: string, action: EOkAction) => ({ title, action, actionButtonText: 'buttons.yes' });
const slow = { ...EOK_CATEGORY_INTERNET, items: [issue('slow', EOkAction.OK)] };
const ending = { ...EOK_CATEGORY_BONUSES, items: [issue('bonuses end', EOkAction.REDIRECT)] };
const blocked = { ...EOK_CATEGORY_PHONE, items: [issue('blocked', EOkAction.REMOVE_BARRING)] };
const tonight = { ...EOK_CATEGORY_TARIFF, items: [issue('package comes', EOkAction.OK)] };
const lost = { ...EOK_CATEGORY_PHONE, items: [{ title: 'lost' }] };

describe('nextIssue', () => {
  it.each([
    ['a block before what can wait', [slow, ending, blocked], 'blocked'],
    ['what can wait when nothing else is wrong', [slow, ending], 'bonuses end'],
    ['what is only to be known when nothing can be mended', [slow, tonight], 'package comes'],
    ['nothing that no tap mends', [slow, lost], undefined],
  ])('offers %s', (_, checks, title) => {
    expect(nextIssue(checks)?.title).toBe(title);
  });
});
