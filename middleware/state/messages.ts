/** Sends an SMS or an e-mail: both arrive on this console. */
export function sendMessage(receiver: string, text: string): void {
  console.log(`✉ ${receiver}: ${text}`);
}
