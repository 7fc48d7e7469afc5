// The local server in a thread of its own, where many people write to one account after the other.
import { parentPort, workerData } from 'node:worker_threads';
import { importTypeScript } from '../../scripts/importTypeScript.mjs';

const { startLocalServer } = await importTypeScript('localServer/index.ts');
const { profile, control } = await startLocalServer({ ports: 'free', log() {} });

const FIRST_PHONE = 12025550106;

let accountCount = 0;
let phone;
let writers;

const actions = {
  /** Gives what signs in to an account that nobody has used yet. */
  openAccount() {
    phone = String(FIRST_PHONE + accountCount++);
    writers = control.fillAccount({ phone, ...workerData });
    return control.createWebToken({ phone });
  },
  write(count) {
    for (let i = 0; i < count; i++) {
      control.sendAs({ phone: writers[i % writers.length], to: phone, text: `Message ${i}` });
    }
  },
};
parentPort.on('message', ([name, argument]) => parentPort.postMessage(actions[name](argument)));
parentPort.postMessage(profile);
