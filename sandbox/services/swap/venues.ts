import type { Network } from "../../chains/networks";
import { sandboxAddress } from "../../keys";

/** The addresses of the routers and the quoter on Base, in lower case. The app's router comes first. */
export const baseExchanges: Record<Network, string[]> = {
  main: [
    "0xcf77a3ba9a5ca399b7c97c74d54e5b1beb874e43",
    "0x2626664c2603336e57b271c5c0b26f421741e481",
    "0x3d4e44eb1374240ce5f1b871ab261cd16335b76a",
  ],
  test: [
    "0x94cc0aac535ccdb3c01d6787d6413c739ae12bc4",
    "0xc5290058841028f1614f3a6f0f5816cad0df5e27",
  ],
};

export const solanaRouters: Record<Network, string> = {
  main: "routeUGWgWzqBWFcrCfv8tritsqukccJPu3q5GPP3xS",
  test: "DRaybByLpbUL57LJARs3j8BitTxVfzBg351EaMr5UTCd",
};

/** The owner of the tokens in all pools on Solana. */
export const solanaPool = sandboxAddress("solana", "swap pool");

/** The accounts that settings/sandbox.env names as the collectors of the swap fee. */
export const feeCollectors = {
  base: "0x33eca8388a8aed40e6bbbbafaab614c34e3a1020",
  solana: "3TAWDsLCqigGDiYfHoEtkxJhJXP1gzkmiSjSGsrsX25F",
};
