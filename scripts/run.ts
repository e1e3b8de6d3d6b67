/*
 * Starts a program as a child process and turns its end into a promise, which the Angular helper
 * passes on unchanged.
 */
import { spawn } from 'node:child_process';

/** Runs a command that prints to this console. Fails if the command does. */
export function run(command: string, ...args: string[]): Promise<void> {
  return new Promise((resolve, reject) => {
    const running = spawn(command, args, { stdio: ['ignore', 'inherit', 'inherit'] });
    running.on('error', reject);
    // The status is null when a signal ended the process, so that rejects too and the message
    // names the signal.
    running.on('exit', (status, signal) => {
      if (status === 0) resolve();
      else reject(new Error(`${args.slice(0, 2).join(' ')} ended with ${signal ?? status}`));
    });
  });
}

const angularCli = 'node_modules/@angular/cli/bin/ng.js';

export function angular(...args: string[]): Promise<void> {
  return run(process.execPath, angularCli, ...args);
}
