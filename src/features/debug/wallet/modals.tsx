import { useEffect, useState } from "react";
import { ScrollView } from "react-native";
import { useMutation } from "@/core/useMutation";
import { onAppCovered } from "@/device/appCovered";
import { systemAlert } from "@/device/systemAlert";
import { formatTokenAmount } from "@/i18n/format";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { MonoText } from "@/ui/MonoText";
import { Pressable } from "@/ui/Pressable";
import { loadEvm } from "@/wallet/libraries";
import { Dialog } from "../Dialog";
import { Action, Field, Label, Line, Note, Spread } from "../widgets";

/*
 * The dialogs of the wallet details. Each is mounted when it opens, and so starts empty. The screen
 * runs the operations, reports how they ended and closes the dialog.
 */

export interface Asset {
  symbol: string;
  decimals: number;
  /** In base units; null while it isn't known. */
  balance: bigint | null;
  /** Absent for the chain's own coin. */
  address?: string;
}

/** An alert without a title of its own. */
export const plainAlert = (text: string) => systemAlert("Alert", text);

const parseAmount = async (text: string, decimals: number) =>
  (await loadEvm()).parseUnits(text, decimals);

/** The confirming button. It is busy while its action runs, and a failure leaves the dialog as it is. */
function useConfirm(label: string, action: () => Promise<unknown>) {
  const { mutate, isPending } = useMutation({ mutationFn: action, retry: false });
  return { label, loading: isPending, onPress: () => mutate() };
}

interface VaultModalProps {
  action: "Deposit" | "Withdraw";
  asset: Asset & { balance: bigint };
  /** What "Max" fills in. */
  max: bigint;
  onConfirm: (amount: bigint) => Promise<void>;
  onClose: () => void;
}

/** Asks for the amount of a deposit or a withdrawal. */
export function VaultModal({ action, asset, max, onConfirm, onClose }: VaultModalProps) {
  const { symbol, decimals, balance } = asset;
  const [text, setText] = useState("");
  const confirm = useConfirm(action, async () => {
    if (!text) return plainAlert("Please enter an amount.");
    const amount = await parseAmount(text, decimals);
    return amount > balance ? plainAlert("Insufficient balance.") : onConfirm(amount);
  });
  return (
    <Dialog title={`${action} ${symbol}`} onClose={onClose} confirm={confirm}>
      <Line>{`Balance: ${formatTokenAmount(balance, decimals)} ${symbol}`}</Line>
      <Spread>
        <Field
          placeholder={`Amount (${symbol})`}
          keyboardType="numeric"
          value={text}
          onChangeText={setText}
        />
        <Action
          label="Max"
          variant="outline"
          onPress={() => max > 0n && setText(formatTokenAmount(max, decimals))}
        />
      </Spread>
    </Dialog>
  );
}

interface SendModalProps {
  assets: Asset[];
  onSend: (recipient: string, amount: bigint, asset: Asset) => Promise<void>;
  onClose: () => void;
}

export function SendModal({ assets, onSend, onClose }: SendModalProps) {
  const [recipient, setRecipient] = useState("");
  const [text, setText] = useState("");
  const [isListOpen, setIsListOpen] = useState(false);
  // The choice outlasts a refetch of the list, or the typed amount would be sent in another asset.
  const [chosenAddress, setChosenAddress] = useState(assets[0]?.address);
  const asset = assets.find(({ address }) => address === chosenAddress);
  const symbol = asset?.symbol ?? "";

  const confirm = useConfirm("Send", async () => {
    if (!recipient || !text || !asset) return plainAlert("Please fill in all fields.");
    return onSend(recipient, await parseAmount(text, asset.decimals), asset);
  });

  return (
    <Dialog title={`Send ${symbol}`} onClose={onClose} confirm={confirm}>
      <Pressable
        role="button"
        aria-expanded={isListOpen}
        className="h-12 flex-row items-center justify-between rounded-md border border-input px-4"
        onPress={() => setIsListOpen(!isListOpen)}
      >
        <Label>Asset: {symbol}</Label>
        <ChevronDown className="size-5 text-neutral-600" />
      </Pressable>
      {isListOpen && (
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          style={{ maxHeight: 150 }}
        >
          {assets.map((one) => (
            <Pressable
              key={one.symbol}
              role="button"
              className="h-11 justify-center px-4 active:bg-neutral-100"
              onPress={() => {
                setChosenAddress(one.address);
                setIsListOpen(false);
              }}
            >
              <Line>
                {`${one.symbol} (Balance: ${one.balance === null ? "--" : formatTokenAmount(one.balance, one.decimals)})`}
              </Line>
            </Pressable>
          ))}
        </ScrollView>
      )}
      <Field
        placeholder="Destination Address (0x...)"
        value={recipient}
        onChangeText={setRecipient}
      />
      <Field
        placeholder={`Amount (${symbol})`}
        keyboardType="numeric"
        value={text}
        onChangeText={setText}
      />
    </Dialog>
  );
}

interface SignMessageModalProps {
  /** Resolves to the signature, or to undefined after a failure. */
  onSign: (message: string) => Promise<string | undefined>;
  onClose: () => void;
}

export function SignMessageModal({ onSign, onClose }: SignMessageModalProps) {
  const [message, setMessage] = useState("I love Turnkey!");
  const [signedMessage, setSignedMessage] = useState<string>();
  const confirm = useConfirm("Sign", async () => {
    if (!message) return plainAlert("Please enter a message to sign.");
    setSignedMessage(await onSign(message));
  });
  return (
    <Dialog
      title="Sign Message"
      onClose={onClose}
      {...(signedMessage ? { closeLabel: "Done" } : { confirm })}
    >
      <Field
        label="Message:"
        placeholder="Message to sign"
        multiline
        numberOfLines={4}
        textAlignVertical="top"
        className="h-[100px] py-2"
        value={message}
        onChangeText={setMessage}
      />
      {!!signedMessage && <Note title="Signed Result:" lines={[signedMessage]} />}
    </Dialog>
  );
}

export function ExportSeedPhraseModal({
  seedPhrase,
  onClose,
}: {
  seedPhrase: string;
  onClose: () => void;
}) {
  // Else the recent apps would show the phrase, and so would the app to whoever opens it next.
  useEffect(() => onAppCovered((isCovered) => void (isCovered && onClose())), [onClose]);
  return (
    <Dialog title="Seed Phrase" closeLabel="Done" onClose={onClose}>
      <Note>
        <MonoText size={15} className="text-center">
          {seedPhrase}
        </MonoText>
      </Note>
    </Dialog>
  );
}
