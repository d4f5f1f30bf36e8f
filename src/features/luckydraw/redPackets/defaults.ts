import { UNIVERSAL_LINK } from "@/core/constants";
import { truncateString } from "@/core/text";
import { TokenSymbol } from "@/i18n/tokenSymbols";

/** In what lucky draws pay, unless their creator chooses something else. */
export const DEFAULT_LUCKY_DRAW_CONFIG = { tokenSymbol: TokenSymbol.USDC, decimals: 6 };

/** The link to a draw: short to be read, whole to be opened. */
export function formatShareLink(shareCode: string, truncate = true): string {
  const link = `${UNIVERSAL_LINK}/luckydraw/${shareCode}`;
  return truncate ? truncateString(link, "middle", 18, 9) : link;
}
