// Lints and formats the whole project and repairs what can be repaired: node tools/fix.mjs
import { runProcess } from './processes.mjs';

const lint = await runProcess('eslint', ['.', '--fix', '--max-warnings=0']);
const format = await runProcess('prettier', ['--write', '--log-level=warn', '.']);
process.exit(lint || format);
