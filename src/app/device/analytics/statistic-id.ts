import { sha3_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { Environment } from '../../core/common/environment';

const LENGTH = 30;

/** Stands for a number in statistics; the same one on every phone. */
export function toStatisticId(number: string): string {
  return number && bytesToHex(sha3_256(utf8ToBytes(number + Environment.statisticSalt))).slice(0, LENGTH);
}
