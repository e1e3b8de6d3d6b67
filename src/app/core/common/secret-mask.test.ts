import { maskSecrets } from './secret-mask';

describe('maskSecrets', () => {
  it.each([
    ['/customer/380671111111?currentPin=ab12cd&x=1', '/customer/380671111111?currentPin=***&x=1'],
    ['?otp.value=1234&otp.id=5&puk=12345678', '?otp.value=***&otp.id=5&puk=***'],
    ['?otpId=5&otpValue=1234', '?otpId=5&otpValue=***'],
    [
      'GET https://tarnello.example/bankid?code=abc&state=def#top',
      'GET https://tarnello.example/bankid?code=***&state=***#top',
    ],
    [
      '/open?link=https%3A%2F%2Fx%3Fcode%3Dabc%26page%3D1',
      '/open?link=https%3A%2F%2Fx%3Fcode%3D***%26page%3D1',
    ],
    ['refresh_token=abc&x=1', 'refresh_token=***&x=1'],
    ['https://x/#access_token=abc', 'https://x/#access_token=***'],
    ['failed: {"access_token": "abc","id":"7"}', 'failed: {"access_token": "***","id":"7"}'],
    ['Authorization: Bearer abc.def', 'Authorization: Bearer ***'],
    [
      '/v4/paymentMethod/9f2c-11?relatedPartyId=380671112233',
      '/v4/paymentMethod/***?relatedPartyId=380671112233',
    ],
    [
      '{"paymentMethod":{"name":"create","id":"9f2c"},"x":1}',
      '{"paymentMethod":{"name":"create","id":"***"},"x":1}',
    ],
    ['{"reason":"*150*1234#"}', '{"reason":"*150****#"}'],
    [`data:image/png;base64,${'iVBORw0K'.repeat(30)}==`, 'data:image/png;base64,***'],
    ['/plans?planCode=abc&operationState=x', '/plans?planCode=abc&operationState=x'],
  ])('in the text %s', (address, masked) => {
    expect(maskSecrets(address)).toBe(masked);
  });

  it('in fields, headers and named values at any depth', () => {
    const request = {
      headers: { Authorization: 'Bearer abc', profile: 'BALANCE' },
      form: { username: '17', password: '1234', refresh_token: 'abc' },
      patch: [{ op: 'add', value: { name: 'MYTL-APP-PIN', value: 'digest' } }],
      payment: { paymentMethod: { name: 'create', id: 'card-token' }, reason: '*150*1234#' },
      card: { authorizationCode: 'widget-token', lastFourDigits: '4149 **** **** 5512' },
      order: {
        characteristic: [
          { name: 'CARD_ID_DOCUMENT_NUMBER', value: '001234567' },
          { name: 'SIGNATURE_OTP_VALUE', value: '1234' },
          { name: 'street', value: 'вул. Лісова' },
        ],
      },
      puk: '',
      balance: 12.5,
    };
    expect(maskSecrets(request)).toEqual({
      headers: { Authorization: '***', profile: 'BALANCE' },
      form: { username: '17', password: '***', refresh_token: '***' },
      patch: [{ op: 'add', value: { name: 'MYTL-APP-PIN', value: '***' } }],
      payment: { paymentMethod: { name: 'create', id: '***' }, reason: '*150****#' },
      card: { authorizationCode: '***', lastFourDigits: '4149 **** **** 5512' },
      order: {
        characteristic: [
          { name: 'CARD_ID_DOCUMENT_NUMBER', value: '***' },
          { name: 'SIGNATURE_OTP_VALUE', value: '***' },
          { name: 'street', value: '***' },
        ],
      },
      puk: '',
      balance: 12.5,
    });
  });

  it('in a record that contains itself', () => {
    const record: Record<string, unknown> = { token: 'abc' };
    record['self'] = record;
    expect(JSON.stringify(maskSecrets(record))).not.toContain('abc');
  });
});
