import { TestBed } from '@angular/core/testing';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { AppMenuCode } from '../tables/app-menu';
import { MultiAccountMenuService } from './multi-account-menu.service';

describe('MultiAccountMenuService', () => {
  it.each([
    // postpaid, role, category, setting: shown, with "Buy a new number"
    [false, 'Contract Administrator', '1733', true, false, true],
    [true, 'PA Administrator', '1080', true, true, false],
    [true, 'Number Administrator', '1080', true, false, false],
    [true, 'User', '1746', false, true, false],
    [true, 'No access to My Tarnello', '1733', true, true, true],
    [true, undefined, null, true, true, false],
  ])('postpaid %s, "%s", category %s, sale %s', (isParenPOP, role, category, isSale, isShown, isSold) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: MarketingCategoryService, useValue: {} },
        { provide: SessionService, useValue: { isParenPOP, getSessionMarketingCategoryKey: () => category } },
        { provide: TokenService, useValue: { parentToken: { data: { role } } } },
        { provide: CatalogService, useValue: { isFeatureAvailable: () => isSale } },
      ],
    });
    const menu = TestBed.inject(MultiAccountMenuService);
    expect(menu.isAvailable).toBe(isShown);
    expect(menu.items.some(({ code }) => code === AppMenuCode.NEW_SALE)).toBe(isSold);
  });
});
