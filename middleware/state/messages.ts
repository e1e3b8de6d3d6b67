/** Sends an SMS or an e-mail, which means that it is printed on the console. */
export function sendMessage(receiver: string, text: string): void {
  console.log(`✉ ${receiver}: ${text}`);
}
