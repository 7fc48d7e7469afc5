// Runs the local server in a thread of its own, with an account that gets messages from many people.
import { parentPort, workerData } from 'node:worker_threads';
import { importTypeScript } from '../../scripts/importTypeScript.mjs';

const { startLocalServer } = await importTypeScript('localServer/index.ts');
const { profile, control } = await startLocalServer({ ports: 'free', log() {} });

const FIRST_PHONE = 12025550106;

let accountCount = 0;
let phone;
let writers;

const actions = {
  /** Creates an account, and returns the token that signs in to it. */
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
