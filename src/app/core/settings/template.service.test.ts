import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ThemeService } from '../../device/appearance/theme.service';
import { TransporterService } from '../middleware/transporter.service';
import { ProductTemplate, TemplateCosts } from './product-template';
import { TemplateService } from './template.service';

describe('TemplateService', () => {
  const theme = { isDarkTheme: false };
  let answer: unknown;
  let service: TemplateService;

  const template = (costs?: TemplateCosts) => {
    let loaded: ProductTemplate | null = null;
    service.getProductTemplate('7', costs).subscribe((value) => (loaded = value));
    return loaded as ProductTemplate | null;
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: ThemeService, useValue: theme },
        { provide: TransporterService, useValue: { of: () => of(answer) } },
      ],
    });
    service = TestBed.inject(TemplateService);
  });

  it.each<[string | undefined, TemplateCosts | undefined, string | undefined]>([
    ['100', { oneTimePrice: '5' }, '100'],
    ['unlimited', undefined, 'unlimited'],
    ['', undefined, undefined],
    [undefined, undefined, undefined],
    ['{{cost}}', undefined, '{{cost}}'],
    ['{{cost}}', { oneTimePrice: '5' }, '5'],
    ['{{oneTime}}', { oneTimePrice: '5' }, '5'],
    ['{{oneTime}}', { oneTimePrice: '5', isActiveService: true }, '{{oneTime}}'],
    ['{{oneTime}}', {}, undefined],
    ['{{recurrent}}', { recurrentPrice: '30' }, '30'],
    ['{{recurrent}}', { recurrentPrice: '0' }, '{{recurrent}}'],
    ['{{recurrent}}', {}, '{{recurrent}}'],
  ])('shows the amount %j with the prices %j as %j', (amount, costs, shown) => {
    answer = { data: { templates: [{ data: [{ value: { amount } }] }] } };
    expect(template(costs)?.data?.templates?.[0].data?.[0].costValue).toBe(shown);
  });

  it('picks the icon of the theme at the moment of the call', () => {
    answer = { data: { templates: [{ data: [{ iconDark: 'night', iconLight: 'day' }] }] } };
    const icons = [false, true].map((isDark) => {
      theme.isDarkTheme = isDark;
      return template()?.data?.templates?.[0].data?.[0].icon;
    });
    expect(icons).toEqual(['day', 'night']);
  });

  it.each([null, {}, { data: { productDescription: [] } }])('hands %j on as it is', (delivered) => {
    answer = delivered;
    expect(template()).toEqual(delivered);
  });
});
