const MASK = '***';

/** Fields, headers and named values that give an account or a payment away. */
const SECRET_NAME =
  /token|password|secret|authorization|securekey|transactioninfo|\bpuk|puk\d?$|^otp$|otp[._]?value|currentpin|app-pin$|activationcode|qrurl|card_id|nameua$|^(?:street|building|apartment)$|walletid|recurrent/i;

/** Secrets in the query of an address, even if that address is part of another one. */
const SECRET_QUERY =
  /((?:^|[?&#]|%3F|%26)(?:currentPin|otp\.?value|puk|code|state|password|[\w-]*token)(?:=|%3D))(?:(?!%26)[^&#\s"'<>])+/gi;

/** Secrets in headers, and in records that were written as text. */
const SECRET_TEXT =
  /("(?:[\w-]*token|password|puk\d?|otp\.?value|currentPin|activationCode|authorizationCode)"\s*:\s*"|\bBearer )[^"\s]+/gi;

/** Tokens of cards in addresses and in records that have become text, and the codes that confirm a transfer. */
const CARD_TOKEN = /(\/v4\/paymentMethod\/|"paymentMethod"\s*:\s*\{[^{}]*"id"\s*:\s*")[^/?#"\s]+/g;
const TRANSFER_CODE = /(\*150\*)[^#\s"]+(?=#)/g;

/** Signatures and photos, as they are sent. */
const PICTURE = /(^|,)[\w+/]{200,}={0,2}$/g;

/** Deeper than any record of ours; a console line may hold objects that contain themselves. */
const DEPTH = 12;

/** A copy in which nobody can read tokens, passwords, codes, PUKs, PINs and passports: for the console and for crash reports. */
export function maskSecrets<T>(value: T): T;
export function maskSecrets(value: unknown): unknown {
  return mask(value, DEPTH);
}

function mask(value: unknown, depth: number): unknown {
  if (typeof value === 'string')
    return [SECRET_QUERY, SECRET_TEXT, CARD_TOKEN, TRANSFER_CODE, PICTURE].reduce(
      (text, secret) => text.replace(secret, `$1${MASK}`),
      value,
    );
  if (Array.isArray(value)) return depth ? value.map((item) => mask(item, depth - 1)) : MASK;
  if (!isRecord(value)) return value;
  if (!depth) return MASK;

  const isSecretPair = typeof value['name'] === 'string' && SECRET_NAME.test(value['name']);
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => {
      const isSecret = SECRET_NAME.test(name) || (isSecretPair && name === 'value');
      if (isSecret && field) return [name, MASK];
      const isPaymentMethod = name === 'paymentMethod' && isRecord(field) && !!field['id'];
      return [name, mask(isPaymentMethod ? { ...field, id: MASK } : field, depth - 1)];
    }),
  );
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
}
