import { networks, tokenOf } from "../../sandbox/chains/networks";
import { walletOf } from "../../sandbox/keys";
import type { Person } from "../../sandbox/people";
import { SEEDED_CAMPAIGN_ID } from "../../sandbox/services/ambassador/exclusive/sample";
import indexer from "../../sandbox/services/indexer";
import { saleQueryOf } from "../../sandbox/services/ramp/model";
import rampOrders from "../../sandbox/services/ramp/orders";
import type { World } from "../../sandbox/world";

export type Parameters = Record<string, string>;

/** A function may read or seed the sandbox. It runs just before its route is opened by `user`. */
type Row = Parameters | ((world: World, user: Person) => Parameters | Promise<Parameters>);

/**
 * The parameters with which the browser's and the phone's walk open a route, by its address without
 * groups. A route with a `[segment]` must have a row; another needs one only to show its real content.
 */
export const routeParameters: Record<string, Row> = {
  // Shell
  "/dl/[...path]": { path: "unknown" },
  "/otp-auth": { email: "ann@example.com", otpId: "unknown" },

  // Settings
  "/settings/email-verify-otp": {
    email: "ann.lee@example.com",
    otpId: "unknown",
    sessionId: "unknown",
  },

  // Transfers
  "/account/send": { email: "bo@example.com" },
  "/account/send/confirm-recipient": { email: "bo@example.com" },
  "/account/send/success": { amount: "12.5", username: "bo", txHash: "0x01" },

  // Accounts
  "/account/stock-detail": { symbol: "NVDAX", chainId: "solana" },
  "/account/tx-detail/[id]": (world, user) => {
    const chain = networks[world.network].base;
    world.use(indexer).add({
      networkId: chain.networkId,
      transactionHash: "0x1",
      blockNumber: 0,
      logIndex: 0,
      time: world.clock.now(),
      from: null,
      to: walletOf(user.id).ethereum.address.toLowerCase(),
      token: tokenOf(chain, "USDC").address.toLowerCase(),
      amount: 25_000_000n,
    });
    return { id: `${chain.networkId}-0x1-0` };
  },

  // Cash in and cash out
  "/account/offramp-payment": (world, user) =>
    saleQueryOf(world.use(rampOrders).place(user, { type: "SELL", amount: "20" })),
  "/account/onramper/detail": (world) => ({ intentId: world.use(rampOrders).all()[0]!.id }),
  "/account/onramper-status/success": { outAmount: "49.5", inAmount: "50", sourceCurrency: "USD" },
  "/account/wallet/withdraw": { symbol: "USDC" },

  // Swaps
  "/account/swap/buy": { token: "BTC", chainId: "base" },
  "/account/swap/sell": { token: "NVDAX", chainId: "solana" },
  "/account/swap/status/success": { amount: "0.00012345", usd: "10", txHash: "0x0123456789ab" },

  // Lucky draw
  "/luckydraw/[code]": { code: "ann-instant" },
  "/luckydraw/claim/[code]": { code: "bo-open" },
  "/luckydraw/claim/reveal": { shareCode: "bo-instant" },
  "/luckydraw/claim/success": {
    rewardAmount: "7500000",
    rewardUsdValue: "7.5",
    tokenSymbol: "USDC",
  },
  "/luckydraw/claim/unable-claim": { code: "mei-missed" },
  "/luckydraw/claim/winners": { code: "mei-ended" },
  "/luckydraw/participants": { code: "bo-open" },
  "/luckydraw/scheduled-detail": { code: "ann-started" },
  "/luckydraw/success": { shareCode: "ann-instant", totalPrizeUsd: "25", drawType: "INSTANT" },

  // Friday draw
  "/fridaydraw": { campaignId: "drop-2" },
  "/fridaydraw/help/reveal": { inviteCode: "KAI-2468" },
  "/fridaydraw/help/success": {
    campaignId: "drop-3",
    inviteCode: "KAI-2468",
    awardedEntries: "20",
  },
  "/fridaydraw/no-prize": { campaignId: "drop-2" },
  "/fridaydraw/prize-result": { rewardValue: "25000000", tokenSymbol: "USDC" },
  "/fridaydraw/prize-reveal": { campaignId: "drop-1", prizePoolDisplay: "$300" },
  "/fridaydraw/admin/[campaignId]": { campaignId: "drop-3" },
  "/invite/[code]": { code: "BO0000" },

  // Card
  "/card-application/join-waitlist": { country: "IN", nationality: "IN" },
  "/card/top-up/success": { amount: "25.5", txHash: "0x01" },
  "/card/transaction/[id]": { id: "7a11ed00-0000-4000-8000-000000000001" },
  "/card/withdraw/success": { amount: "10", txHash: "0x01" },

  // Ambassador
  "/ambassador/admin/exclusive-draw/[campaignId]": { campaignId: SEEDED_CAMPAIGN_ID },
  // The first person whom Bo referred, and who became a creator too.
  "/ambassador/creator-revenue/[downlineAmbassadorUserId]": {
    downlineAmbassadorUserId: "a3ba55ad-0000-4000-8000-000000000000",
    username: "ada_ito",
  },
  "/ambassador/exclusive-draw-no-prize": { campaignId: SEEDED_CAMPAIGN_ID },
  "/ambassador/exclusive-draw-reveal": { campaignId: SEEDED_CAMPAIGN_ID },
  "/ambassador/exclusive-draw-prize-result": { rewardAmount: "1500000", rewardTokenSymbol: "USDC" },

  // Debug
  "/debug/wallet-details": (_world, user) => {
    const { address } = walletOf(user.id).ethereum;
    const accounts = [{ address, addressFormat: "ADDRESS_FORMAT_ETHEREUM" }];
    return { wallet: JSON.stringify({ walletId: "1", walletName: "", accounts }) };
  },

  // Admin
  "/admin/broadcasts/[broadcastId]": { broadcastId: "broadcast-1" },
};
