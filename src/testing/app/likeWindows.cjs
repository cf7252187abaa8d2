// Adds Windows behaviour that Wine 8 lacks, before the app is loaded.
const net = require("node:net");

// In Wine, a socket never connects if keep-alive is set before.
net.Socket.prototype.setKeepAlive = function () {
  return this;
};

// In Wine, several servers can listen on one pipe. On Windows, only the first can.
const { listen } = net.Server.prototype;
net.Server.prototype.listen = function (path, ...rest) {
  if (!String(path).startsWith("\\\\.\\pipe\\")) return listen.call(this, path, ...rest);
  const first = net.connect(path);
  first.once("error", () => listen.call(this, path, ...rest));
  first.once("connect", () => {
    first.destroy();
    this.emit("error", Object.assign(new Error("The pipe is taken."), { code: "EADDRINUSE" }));
  });
  return this;
};

// Wine overwrites these variables.
for (const name of ["LOCALAPPDATA", "TEMP", "TMP", "USERPROFILE"]) process.env[name] = process.env.TESSAN_USER_FOLDER;
