import { randomInt, randomUUID } from 'node:crypto';
import { sendMessage } from './messages.ts';
import { national } from './subscriber.ts';

interface Code {
  readonly id: string;
  /** A phone number or an e-mail address. */
  readonly receiver: string;
  readonly purpose: string;
  readonly digits: string;
  isUsed: boolean;
}

/** One-time codes. Each can be used once, for one purpose. */
export class Codes {
  private readonly codes: Code[] = [];

  send(receiver: string, purpose: string): Code {
    const length = purpose === 'SIM-CHANGE' ? 8 : 4;
    const digits = String(randomInt(10 ** length)).padStart(length, '0');
    const code = { id: randomUUID(), receiver, purpose, digits, isUsed: false };
    this.codes.push(code);
    sendMessage(receiver, `${digits} is your My Tarnello code`);
    return code;
  }

  /** The receiver of the code, if the digits are right and it was not used before. */
  use(id: string, digits: string): string | undefined {
    const code = this.codes.find((sent) => sent.id === id);
    if (!code || code.isUsed || code.digits !== digits) return undefined;
    code.isUsed = true;
    return code.receiver;
  }

  isKnown(id: string): boolean {
    return this.codes.some((sent) => sent.id === id);
  }

  lastFor(receiver: string): string | undefined {
    const isHis = (code: Code) =>
      receiver.includes('@') ? code.receiver === receiver : national(code.receiver) === national(receiver);
    return this.codes.findLast(isHis)?.digits;
  }
}
