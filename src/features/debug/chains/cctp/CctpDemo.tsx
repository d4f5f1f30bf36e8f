import { useQuery } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import type { CctpDirection } from "@/features/transfers/cctp/routes";
import { CopyButton } from "@/ui/CopyButton";
import { useWalletAddresses } from "@/wallet/addresses";
import { getDefaultChainId } from "@/wallet/chains";
import { debugKeys } from "../../queries";
import { Action, Field, Hint, Label, Line, Note, Section, Spread } from "../../widgets";
import { useCCTP, type CctpFlowState } from "./useCCTP";

/** 0.1 USDC. */
const amount = 100_000n;

const directions: [key: CctpDirection, label: string][] =
  getDefaultChainId() === "base"
    ? [
        ["solana->base", "Solana Mainnet → Base Mainnet"],
        ["base->solana", "Base Mainnet → Solana Mainnet"],
      ]
    : [
        ["solana-devnet->base-sepolia", "Solana Devnet → Base Sepolia"],
        ["base-sepolia->solana-devnet", "Base Sepolia → Solana Devnet"],
      ];

export function CctpDemo() {
  const [index, setIndex] = useState(0);
  const [direction, label] = directions[index % directions.length]!;
  return (
    <Section title="CCTP Demo">
      <Move
        key={direction}
        direction={direction}
        label={label}
        onSwitch={() => setIndex(index + 1)}
      />
    </Section>
  );
}

function Move({
  direction,
  label,
  onSwitch,
}: {
  direction: CctpDirection;
  label: string;
  onSwitch: () => void;
}) {
  const { evmAddress, solanaAddress } = useWalletAddresses();
  const flow = useCCTP(direction);
  const [started, setStarted] = useState(false);
  const [resumeText, setResumeText] = useState("");
  const { data: verdict, isError } = useQuery({
    queryKey: debugKeys.fastAllowance(direction),
    queryFn: () => flow.checkAllowance(amount),
    gcTime: 0,
    staleTime: Infinity,
  });

  const { state, isReady } = flow;
  const { step, status, burnTxHash, attestation, claimTxHash, error } = state;
  const isFromSolana = direction.startsWith("solana");
  const destinationAddress = isFromSolana ? evmAddress : solanaAddress;
  const isRunning = status === "running";

  // The effect runs after every render, and each state may start its step only once.
  const handled = useRef<CctpFlowState>(undefined);
  useEffect(() => {
    if (!started || !isReady || !destinationAddress || handled.current === state) return;
    handled.current = state;
    if (status === "idle") void flow.burn({ amount, destinationAddress });
    if (status !== "success" || claimTxHash) return;
    if (attestation) void flow.claim({ ...attestation, destinationAddress });
    else if (burnTxHash) void flow.pollAttestation(burnTxHash);
  });

  return (
    <>
      <Action
        label={label}
        variant="secondary"
        size="sm"
        className="h-auto min-h-10 px-2 py-2"
        disabled={isRunning}
        onPress={onSwitch}
      />
      {verdict && (
        <Line className={verdict.allowed ? "text-success-700" : "text-error-700"}>
          {verdict.allowed
            ? "Fast Transfer Available (~10s)"
            : `Warning: ${verdict.reason}. Transfer will be slow (15-30 min).`}
        </Line>
      )}
      {!verdict && isError && <Line>The allowance for fast transfers can't be read</Line>}
      <CopyRow label="EVM Address" value={evmAddress} />
      <CopyRow label="Solana Address" value={solanaAddress} />
      <View>
        <Label>Status</Label>
        <Line>{`step=${step} • state=${status}`}</Line>
        {!!error && <Note tone="error" lines={[error]} />}
      </View>
      <Label>Output</Label>
      <CopyRow label="Burn Tx" value={burnTxHash} />
      <CopyRow label="Event Nonce" value={attestation?.eventNonce} />
      <CopyRow label="Message" value={attestation?.message} />
      <CopyRow label="Attestation" value={attestation?.attestation} />
      <CopyRow label="Claim Tx" value={claimTxHash} />
      {status === "error" && <Action label={`Retry (${step})`} onPress={flow.retry} />}
      {isRunning && <Action label={`Bridging… (${step})`} loading showChildrenOnLoading />}
      {(!started || !!claimTxHash) && (
        <Action
          label="Bridge 0.1 USDC"
          disabled={!isReady || !destinationAddress}
          onPress={() => {
            flow.reset();
            setStarted(true);
          }}
        />
      )}
      {!started && (
        <>
          <Field
            label="Have a Burn Tx? Resume here:"
            placeholder={
              isFromSolana ? "Solana burn signature (base58)" : "Base burn tx hash (0x...)"
            }
            value={resumeText}
            onChangeText={setResumeText}
          />
          <Action
            label="Resume"
            variant="outline"
            size="sm"
            disabled={!resumeText}
            onPress={() => {
              flow.resume(resumeText);
              setStarted(true);
            }}
          />
        </>
      )}
    </>
  );
}

function CopyRow({ label, value }: { label: string; value: string | undefined }) {
  if (!value) return null;
  return (
    <Spread>
      <View className="flex-1">
        <Hint>{label}</Hint>
        <Line numberOfLines={1}>{value}</Line>
      </View>
      <CopyButton text={value} />
    </Spread>
  );
}
