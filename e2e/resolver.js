const resolve = require("react-native-worklets/jest/resolver.js");

/** These give a phone nothing but ES modules, which tests of screens can't load; they get those for Node. */
const onlyModules = /\/(@solana|jayson|rpc-websockets)\b/;

module.exports = (request, options) =>
  resolve(
    request,
    onlyModules.test(`${options.basedir}/${request}`)
      ? { ...options, conditions: ["require", "node", "default"] }
      : options,
  );
