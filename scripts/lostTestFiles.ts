import { styleText } from 'node:util';
import type { Reporter, TestSpecification } from 'vitest/node';

/**
 * Lets a test run fail if some test files have no result. When a browser doesn't start, all of its files are missing.
 */
export function reportLostFiles(): Reporter {
  let specifications: readonly TestSpecification[] = [];
  return {
    onTestRunStart(all) {
      specifications = all;
    },
    onTestRunEnd(_modules, _errors, reason) {
      const lost = specifications.filter(({ testModule }) => !testModule || isUnfinished(testModule.state()));
      if (!lost.length || reason === 'interrupted') return;
      process.exitCode = 1;
      const names = lost.map(({ project, moduleId }) => `  ${moduleId.slice(project.config.root.length + 1)}`);
      const sentence = `The run has failed: ${lost.length} of its test files were never finished.`;
      console.error(`${styleText('red', sentence)}\n${names.join('\n')}\n`);
    },
  };
}

const isUnfinished = (state: string) => state === 'pending' || state === 'queued';
