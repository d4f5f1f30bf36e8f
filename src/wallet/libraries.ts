/*
 * The chain libraries are larger than all the rest of the app, so they load when a chain is first
 * needed. Whoever needs one gets it here, at run time; `import type` is free and may stand anywhere.
 *
 *     const { isAddress } = await loadEvm();
 *
 * An `import()` of a library elsewhere would undo this: the bundler moves whatever two such parts
 * share to the app's start.
 */

export const loadEvm = () => import("./evm/library");
export const loadSolana = () => import("./solana/library");
