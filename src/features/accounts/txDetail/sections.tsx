import { truncateHash } from "@/core/text";
import { formatFullDateTime } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { drawTypeText } from "./luckyDraw";
import type {
  CardTransfer,
  ExplorerLink,
  LuckyDrawClaimed,
  LuckyDrawCreated,
  OnChainTransfer,
  SwapOrder,
  TxDetail,
} from "./model";
import { SectionBand, TxDetailInfoCard, TxDetailInfoRow as Row } from "./TxDetailInfoRow";

const useTexts = () => useTranslation("accountDetail.txDetail").t;

export function TxDetailSection({ detail }: { detail: TxDetail }) {
  switch (detail.variant) {
    case "ON_CHAIN_TRANSFER":
      return <OnChainTransferSection detail={detail} />;
    case "SWAP_ORDER":
      return <SwapOrderSection detail={detail} />;
    case "LUCKY_DRAW_CLAIMED":
      return <LuckyDrawClaimedSection detail={detail} />;
    case "LUCKY_DRAW_CREATED":
      return <LuckyDrawCreatedSection detail={detail} />;
    case "CARD":
      return <CardSection detail={detail} />;
  }
}

function TransactionRows({ detail }: { detail: ExplorerLink & { blockTimestamp: string } }) {
  const t = useTexts();
  const { txHash, explorerUrl, blockTimestamp } = detail;
  return (
    <>
      <Row
        label={t("row.txid")}
        value={truncateHash(txHash, 6)}
        copyValue={txHash}
        linkTo={explorerUrl}
      />
      <Row label={t("row.creationTime")} value={formatFullDateTime(blockTimestamp)} />
    </>
  );
}

function OnChainTransferSection({ detail }: { detail: TxDetail<OnChainTransfer> }) {
  const t = useTexts();
  const { cctp, network, counterpartyAddress: address } = detail;
  return (
    <TxDetailInfoCard>
      {cctp ? (
        <>
          <Row label={t("row.fromNetwork")} value={cctp.fromNetwork ?? "--"} />
          <Row label={t("row.toNetwork")} value={cctp.toNetwork ?? "--"} />
          <Row label={t("row.maxFee")} value={cctp.maxFee} />
          <Row label={t("row.moveFee")} value={cctp.moveFee} />
        </>
      ) : (
        <>
          <Row label={t("row.network")} value={network} />
          <Row
            // Who copied it as their own would have others pay the sender.
            label={t(detail.isIncoming ? "row.sender" : "row.address")}
            value={address}
            copyValue={detail.isUnsafeToPay ? null : address}
          />
        </>
      )}
      <TransactionRows detail={detail} />
    </TxDetailInfoCard>
  );
}

function SwapOrderSection({ detail }: { detail: TxDetail<SwapOrder> }) {
  const t = useTexts();
  return (
    <TxDetailInfoCard>
      <Row
        label={t(detail.side === "buy" ? "row.purchaseQuantity" : "row.filled")}
        value={detail.baseAmount}
      />
      <Row label={t("row.quoteAmount")} value={detail.quoteAmount} />
      <Row label={t("row.exchangeRate")} value={detail.exchangeRate} />
      <Row label={t("row.swapSource")} value={detail.swapSource} />
      <TransactionRows detail={detail} />
    </TxDetailInfoCard>
  );
}

function LuckyDrawClaimedSection({ detail }: { detail: TxDetail<LuckyDrawClaimed> }) {
  const t = useTexts();
  return (
    <TxDetailInfoCard>
      <Row label={t("row.rewardFrom")} value={detail.rewardFrom} />
      <Row label={t("row.rewardAmount")} value={detail.rewardAmount} />
      {detail.subtype === "prize_won" && (
        <Row label={t("row.type")} value={t("luckyDraw.type.prizeWon")} />
      )}
      <Row label={t("row.depositTime")} value={formatFullDateTime(detail.blockTimestamp)} />
    </TxDetailInfoCard>
  );
}

const splitTexts = { EQUAL: "even", RANDOM: "random" } as const;

function LuckyDrawCreatedSection({ detail }: { detail: TxDetail<LuckyDrawCreated> }) {
  const t = useTexts();
  const { t: translate } = useTranslation();
  const { splitMethod, numberOfWinners, entryLimit, drawTime } = detail;
  const isScheduled = detail.drawType === "SCHEDULED";
  const split = splitMethod && splitTexts[splitMethod];
  return (
    <>
      <TxDetailInfoCard>
        <Row
          label={t("row.drawType")}
          value={detail.drawType && drawTypeText(translate, detail.drawType)}
        />
        <Row label={t("row.totalPrizePool")} value={detail.totalPrizePool} />
        <Row
          label={t("row.rewardSplitMethod")}
          value={split && t(`luckyDraw.splitMethod.${split}`)}
        />
        {numberOfWinners > 0 && (
          <Row label={t("row.numberOfWinners")} value={String(numberOfWinners)} />
        )}
        <Row label={t("row.rewardPerWinner")} value={detail.rewardPerWinner} />
        {isScheduled && (
          <Row
            label={t("row.entryLimit")}
            value={`${entryLimit.joined} / ${entryLimit.max || "∞"}`}
          />
        )}
      </TxDetailInfoCard>
      <SectionBand />
      <TxDetailInfoCard>
        {isScheduled && (
          <Row label={t("row.drawTime")} value={drawTime && formatFullDateTime(drawTime)} />
        )}
        <Row label={t("row.creationTime")} value={formatFullDateTime(detail.blockTimestamp)} />
      </TxDetailInfoCard>
    </>
  );
}

function CardSection({ detail }: { detail: TxDetail<CardTransfer> }) {
  const t = useTexts();
  const cash = t("card.cashAccount");
  const card = t("card.zorviCard");
  const isDeposit = detail.direction === "deposit";
  return (
    <TxDetailInfoCard>
      <Row label={t("row.fromAccount")} value={isDeposit ? cash : card} />
      <Row label={t("row.toLabel")} value={isDeposit ? card : cash} />
      <TransactionRows detail={detail} />
    </TxDetailInfoCard>
  );
}
