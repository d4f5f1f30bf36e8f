interface Steps<Chain> {
  start(): Promise<Chain>;
  /** Runs after the setup steps; transfers are reported from here on. */
  goLive(chain: Chain): unknown;
  /** Runs when a setup step fails. */
  abort?(chain: Chain): unknown;
}

/** Starts a chain on first use, so that a sandbox which needs none starts in milliseconds. */
export function createLazyChain<Chain>({ start, goLive, abort }: Steps<Chain>) {
  const setupSteps: ((chain: Chain) => unknown)[] = [];
  let opening: Promise<Chain> | undefined;
  let lateSteps: Promise<unknown> | undefined;

  async function startAndSetUp() {
    const chain = await start();
    try {
      for (const step of setupSteps) await step(chain);
      const live = Promise.resolve(goLive(chain));
      lateSteps = live;
      await live;
      return chain;
    } catch (error) {
      await abort?.(chain);
      throw error;
    }
  }

  return {
    /** The chain, once every setup step registered so far has run. */
    async open() {
      const chain = await (opening ??= startAndSetUp());
      await lateSteps;
      return chain;
    },
    /**
     * Registers a setup step. It runs when the chain starts, or next if the chain is running.
     * A step must use the chain it is given: `open` would wait for the step itself.
     */
    prepare(step: (chain: Chain) => unknown) {
      if (!lateSteps) return void setupSteps.push(step);
      lateSteps = lateSteps.then(async () => step(await opening!));
      // The failure reaches whoever opens the chain next.
      lateSteps.catch(() => {});
    },
    /** The chain if something has started it; never starts it. */
    ifStarted: async () => opening?.catch(() => undefined),
  };
}
