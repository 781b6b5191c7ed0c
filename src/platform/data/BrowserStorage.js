// Makes /storage a directory that the browser keeps, and fills it before the program starts.
Module.preRun = [].concat(Module.preRun || [], () => {
  if (typeof indexedDB === "undefined") return;  // not in a page
  FS.mkdir("/storage");
  FS.mount(IDBFS, {}, "/storage");
  addRunDependency("storage");
  FS.syncfs(true, (error) => {
    if (error) console.warn("Failed to load files, error=" + error);
    removeRunDependency("storage");
  });
});
