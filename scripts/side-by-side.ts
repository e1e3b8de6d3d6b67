import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';

/** Commands by their names. `node` stands for the Node that is already running. */
export type Steps = Readonly<Record<string, string>>;

/** How many commands run at once. Each of them uses more than one processor. */
const atOnce = Math.ceil(availableParallelism() / 2);

/** Runs all commands even if some fail, then prints the output of those. Answers their names. */
export async function runSideBySide(steps: Steps): Promise<string[]> {
  const waiting = Object.entries(steps);
  const failures = new Map<string, string>();
  const work = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [name, command] = next;
      const started = Date.now();
      const { isDone, output } = await listenTo(command);
      if (!isDone) failures.set(name, output);
      console.log(`${isDone ? '✓' : '✗'} ${name} (${Math.round((Date.now() - started) / 1000)} s)`);
    }
  };
  await Promise.all(Array.from({ length: atOnce }, work));
  for (const [name, output] of failures) console.log(`\n── ${name} ──\n${output.trim()}`);
  return [...failures.keys()];
}

function listenTo(command: string): Promise<{ isDone: boolean; output: string }> {
  const [program, ...args] = command.split(' ');
  return new Promise((resolve) => {
    const running = spawn(program === 'node' ? process.execPath : program, args, {
      stdio: ['ignore', 'pipe', 'pipe'],
      shell: process.platform === 'win32',
    });
    let output = '';
    for (const stream of [running.stdout, running.stderr]) {
      stream.setEncoding('utf8').on('data', (text: string) => (output += text));
    }
    running.on('error', (error) => resolve({ isDone: false, output: error.message }));
    running.on('close', (status) => resolve({ isDone: status === 0, output }));
  });
}
