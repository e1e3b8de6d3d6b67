import type { Codes } from './codes.ts';
import { toppedUp, transferred } from './history.ts';
import { sendMessage } from './messages.ts';
import { inHryvnias } from './orders.ts';
import { international, type Subscriber } from './subscriber.ts';

interface Transfer {
  readonly receiver: Subscriber;
  /** How many hryvnias the receiver gets. */
  readonly amount: number;
  readonly commission: number;
  codeId: string;
}

const purpose = 'MONEY-TRANSFER';

/** Transfers of balance. The money moves when the sender repeats the code of the last SMS. */
export class Transfers {
  /** The open transfers by the sender's number. A new one replaces the last. */
  private readonly waiting = new Map<string, Transfer>();
  private readonly codes: Codes;

  constructor(codes: Codes) {
    this.codes = codes;
  }

  start({ number }: Subscriber, transfer: Omit<Transfer, 'codeId'>): void {
    this.waiting.set(number, { ...transfer, codeId: this.sendCode(number) });
  }

  /** Sends another code. Answers whether there was a transfer that needs one. */
  sendAgain({ number }: Subscriber): boolean {
    const transfer = this.waiting.get(number);
    if (transfer) transfer.codeId = this.sendCode(number);
    return transfer !== undefined;
  }

  /** Moves the money, or answers what was wrong. Any code ends the transfer, even a wrong one. */
  confirm(sender: Subscriber, digits: string): 'moved' | 'code' | 'money' {
    const transfer = this.waiting.get(sender.number);
    this.waiting.delete(sender.number);
    if (!transfer || !this.codes.use(transfer.codeId, digits)) return 'code';
    const { receiver, amount, commission } = transfer;
    if (sender.mainMoney < amount + commission) return 'money';
    sender.mainMoney = inHryvnias(sender.mainMoney - amount - commission);
    sender.charges.push(transferred(amount + commission, international(receiver.number)));
    receiver.mainMoney = inHryvnias(receiver.mainMoney + amount);
    receiver.topUps.push(toppedUp(amount));
    sendMessage(international(receiver.number), `${amount} UAH have come from 0${sender.number}`);
    return 'moved';
  }

  private sendCode(number: string): string {
    return this.codes.send(international(number), purpose).id;
  }
}
