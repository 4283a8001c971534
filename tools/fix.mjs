// Lints and formats the whole project, or the files that are named, and repairs what can be repaired:
//   npm run fix
//   npm run fix FILE …
import { runProcess } from './processes.mjs';

const named = process.argv.slice(2);
const files = named.length ? named : ['.'];
const lint = await runProcess('eslint', ['--fix', '--max-warnings=0', '--no-warn-ignored', ...files]);
const format = await runProcess('prettier', ['--write', '--log-level=warn', '--ignore-unknown', ...files]);
process.exit(lint || format);
