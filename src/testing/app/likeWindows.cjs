// Makes up for what Wine 8 lacks of Windows, before the app is loaded.
const net = require("node:net");

// A socket that is told to keep alive before it is connected never connects.
net.Socket.prototype.setKeepAlive = function () {
  return this;
};

// Any number of servers can listen on one pipe. On Windows the first keeps it.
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

// Wine sets these itself.
for (const name of ["LOCALAPPDATA", "TEMP", "TMP", "USERPROFILE"]) process.env[name] = process.env.TESSAN_USER_FOLDER;
