const { default: Sequencer } = require("@jest/test-sequencer");

const isWalk = ({ path }) => path.endsWith("routes.test.ts");

/** On a new machine Jest starts the largest files first. The route walk is short, but runs longest. */
module.exports = class extends Sequencer {
  sort(tests) {
    return super.sort(tests).sort((a, b) => isWalk(b) - isWalk(a));
  }
};
