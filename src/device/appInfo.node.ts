export const appInfo = {
  name: "Zorvi Dev",
  version: "1.0.0",
  build: "1",
  commit: "",
  osName: "Test",
  osVersion: "1",
  brand: "",
  model: "",
  deviceName: "",
  isDevice: false,
};
