import { universalLink } from "@/core/shareLinks";
import { TokenSymbol } from "@/i18n/tokenSymbols";

/** In what lucky draws pay, unless their creator chooses something else. */
export const DEFAULT_LUCKY_DRAW_CONFIG = { tokenSymbol: TokenSymbol.USDC, decimals: 6 };

export const formatShareLink = (shareCode: string, truncate = true) =>
  universalLink(`luckydraw/${shareCode}`, truncate);
