import { networks, tokenOf } from "../../chains/networks";
import type { World } from "../../world";
import base from "../base";
import vault from "../growth/GrowthVault.json";
import factory from "./AccountFactory.json";
import validator from "./OwnerValidator.json";

/** The addresses at which ZeroDev's SDK expects them for Kernel 0.3.1. */
const factoryAddress = "0xd703aaE79538628d27099B8c4f621bE4CCd142d5";
const validatorAddress = "0x845ADb2C711129d4f3966735eD98a9F09fC4cE57";
/** settings/sandbox.env names the same address. */
const vaultAddress = "0xe0534Bb3f815d015bDF693Ef19B04594172097f2";

/** The contracts that only the debug screens use: accounts with their own address, and a vault. */
const service = (world: World) => {
  const usdc = tokenOf(networks[world.network].base, "USDC").address;
  world.use(base).prepare(async (chain) => {
    await Promise.all([
      chain.install(factory, factoryAddress),
      chain.install(validator, validatorAddress),
      chain.install(vault, vaultAddress, [usdc, "Demo USDC Vault", "dUSDC", 2n ** 255n]),
    ]);
  });
  return { routes: {} };
};

export default service;
