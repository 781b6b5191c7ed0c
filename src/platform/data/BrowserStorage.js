// Makes /storage a directory that the browser keeps, and fills it before the program starts.
Module.preRun = [].concat(Module.preRun || [], () => {
  if (typeof indexedDB === "undefined") return;  // not in a page
  FS.mkdir("/storage");
  FS.mount(IDBFS, {}, "/storage");
  addRunDependency("storage");
  let isWaiting = true;
  const begin = (error) => {
    if (error) console.warn("Failed to load files, error=" + error);
    if (isWaiting) removeRunDependency("storage");
    isWaiting = false;
  };
  FS.syncfs(true, begin);
  // Where a page may keep nothing, some browsers never answer.
  setTimeout(() => { if (isWaiting) begin("no answer"); }, 3000);
});
