import { spawn } from 'node:child_process';

/** Runs a command with this console, and fails when it does. */
export function run(command: string, ...args: string[]): Promise<void> {
  return new Promise((resolve, reject) => {
    const running = spawn(command, args, { stdio: ['ignore', 'inherit', 'inherit'] });
    running.on('error', reject);
    running.on('exit', (status) => {
      if (status === 0) resolve();
      else reject(new Error(`${command} ${args.slice(0, 3).join(' ')} failed`));
    });
  });
}

const angularCli = 'node_modules/@angular/cli/bin/ng.js';

export function angular(...args: string[]): Promise<void> {
  return run(process.execPath, angularCli, ...args);
}
