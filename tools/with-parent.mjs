// Ends this process when the one that has started it is gone: what is killed can't take along anything itself.
const parent = process.ppid;

setInterval(() => {
  if (process.ppid !== parent) process.kill(process.pid, 'SIGTERM');
}, 300).unref();
