// Ends this process when the one that has started it is gone: what is killed can't take along anything itself. Behind a
// "?" stands the id of the starter, which may be gone before this runs, or have put another one in between.
const parent = process.ppid;
const starter = Number(new URL(import.meta.url).search.slice(1)) || parent;

setInterval(() => {
  if (process.ppid !== parent || !isThere(starter)) process.kill(process.pid, 'SIGTERM');
}, 300).unref();

function isThere(id) {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
}
