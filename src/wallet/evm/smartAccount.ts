import type { Address, Hex, LocalAccount } from "viem";
import type { UserOperationReceipt } from "viem/account-abstraction";
import { isRefusalStatus } from "@/core/api/errors";
import { ATTRIBUTION_BUILDER_CODE } from "@/core/constants";
import { logger } from "@/core/logger";
import { getBlockExplorerTxUrl, getDefaultChainId } from "../chains";
import { loadEvm } from "../libraries";
import { config } from "../networkConfig";
import { deliver, follow } from "../payments/delivery";
import type { PaymentId } from "../payments/journal";
import { beforeSending, OutcomeUnknown, PaymentFailed } from "../payments/outcomes";
import { payOnce } from "../payments/payOnce";
import { inTurn } from "../payments/queue";
import { attributionSuffix } from "./attribution";
import { getPublicClient } from "./clients";
import { endIn, operationEnd, readReceipt } from "./operations";
import { createAuthenticatedTransportWithPlan, type PlanStep } from "./proxy";

/*
 * The user's address on Base is an ordinary one whose key lies with the key service. Its first operation
 * hands it the code of a smart account (EIP-7702); from then on it carries out several calls at once, and
 * the backend's paymaster pays for them.
 */

const log = logger.child({ module: "smartAccount" });
const suffix = attributionSuffix([ATTRIBUTION_BUILDER_CODE]);

const untilAccepted = 30_000;
const untilCarriedOut = 120_000;

export interface UserOperationCall {
  to: Address;
  /** In wei. */
  value: bigint;
  data: Hex;
}

export type SmartAccount = Awaited<ReturnType<typeof createSmartAccount>>;

export async function createSmartAccount(signer: LocalAccount) {
  const { createKernelAccount, getEntryPoint, KERNEL_V3_3 } = await loadEvm();
  return createKernelAccount(await getPublicClient(), {
    eip7702Account: signer,
    entryPoint: getEntryPoint("0.7"),
    kernelVersion: KERNEL_V3_3,
  });
}

type Operation = ({ calls: UserOperationCall[] } | { callData: Hex }) & {
  /** That of an earlier attempt: the chain carries out only one of the two. */
  nonce?: bigint | undefined;
  /** Runs when the operation's hash is known and nothing has left the device. */
  onSigned?: ((hash: Hex, nonce: bigint) => Promise<void>) | undefined;
};

export type KernelClient = Awaited<ReturnType<typeof createKernelClient>>;

/** Sends operations of an account, as its own or for a step of a transfer plan. */
export async function createKernelClient(account: SmartAccount, step: PlanStep = {}) {
  const library = await loadEvm();
  const { chain } = config;
  const client = library.createKernelAccountClient({
    account,
    chain,
    client: await getPublicClient(),
    bundlerTransport: await createAuthenticatedTransportWithPlan({ chainId: chain.id, ...step }),
    // The provider behind the transport is both.
    paymaster: true,
  });

  async function sign({ nonce, onSigned, ...work }: Operation) {
    const prepared = await client.prepareUserOperation({
      callData:
        "calls" in work
          ? library.concat([await account.encodeCalls(work.calls), suffix])
          : work.callData,
      nonce: nonce ?? (await account.getNonce({ key: freshNonceKey() })),
    });
    const operation = { ...prepared, signature: await account.signUserOperation(prepared) };
    const hash = library.getUserOperationHash({
      chainId: chain.id,
      entryPointAddress: account.entryPoint.address,
      entryPointVersion: account.entryPoint.version,
      userOperation: operation,
    });
    await onSigned?.(hash, operation.nonce);
    return { operation, hash };
  }

  return {
    account,
    getUserOperationReceipt: client.getUserOperationReceipt,

    /** Gives the operation's hash once the operation has been taken. */
    sendUserOperation: (work: Operation): Promise<Hex> =>
      inTurn(account.address, async () => {
        const { operation, hash } = await beforeSending(() => sign(work));
        const request = library.formatUserOperationRequest(operation);
        const accepted = await deliver(
          {
            send: () =>
              client
                .request(
                  {
                    method: "eth_sendUserOperation",
                    params: [request, account.entryPoint.address],
                  },
                  { retryCount: 0 },
                )
                .catch((error: Error) => {
                  throw library.getUserOperationError(error, operation) as Error;
                }),
            look: () => operationEnd([hash], client),
            // Under a nonce of its own, an operation can only be in its own way.
            isRefusal: (error) =>
              isRefusal(error) && !(work.nonce === undefined && isRepeated(error)),
          },
          untilAccepted,
        );
        if (!accepted) throw new OutcomeUnknown({ accepted, operation: hash });
        return hash;
      }),

    /** Gives the receipt of an operation that has done what it should. */
    async waitForUserOperationReceipt({
      hash,
      timeout = untilCarriedOut,
    }: {
      hash: Hex;
      timeout?: number | undefined;
    }): Promise<UserOperationReceipt> {
      const receipt = await follow(() => readReceipt(client, hash), timeout);
      if (!receipt) throw new OutcomeUnknown({ accepted: true, operation: hash });
      const end = endIn(receipt);
      if ("reason" in end) throw new PaymentFailed(end.reason);
      return receipt;
    },
  };
}

/**
 * An operation waits for those before it under the same key, and two at once collide. Each one gets a key
 * of its own, as the user may also be sending from another device.
 */
const freshNonceKey = () => BigInt(crypto.getRandomValues(new Uint16Array(1))[0]!);

/** Whether the provider has said no: any other failure leaves open whether the operation has arrived. */
function isRefusal(error: unknown): boolean {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    const { code, status } = cause as { code?: unknown; status?: unknown };
    // -32500 to -32521 are the reasons of bundlers, -32600 to -32602 those of malformed requests.
    if (typeof code === "number" && code <= -32500 && code >= -32602) return true;
    if (typeof status === "number") return isRefusalStatus(status);
  }
  return false;
}

/**
 * Browsers and phones send a request again by themselves when its connection broke. The operation has
 * arrived then, and what the app reads is the answer to the second request.
 */
const isRepeated = (error: unknown) =>
  error instanceof Error &&
  /AA25|already (known|exists)|duplicate|replacement/i.test(error.message);

/** Carries out all calls or none, and gives the hash of the transaction that did it. */
export const payWithCalls = (client: KernelClient, calls: UserOperationCall[], id?: PaymentId) =>
  payOnce(id, getDefaultChainId(), async (begin, earlier) => {
    const before = earlier && "operations" in earlier ? earlier : undefined;
    let operations = before?.operations ?? [];
    const operation = await client.sendUserOperation({
      calls,
      nonce: before && BigInt(before.nonce),
      onSigned(hash, nonce) {
        operations = [...operations, hash];
        return begin({ operations, nonce: String(nonce) });
      },
    });
    const end = await follow(() => operationEnd(operations, client), untilCarriedOut);
    if (!end) throw new OutcomeUnknown({ accepted: true, operation });
    if ("reason" in end) throw new PaymentFailed(end.reason);
    log.info("User operation carried out", getBlockExplorerTxUrl(getDefaultChainId(), end.hash));
    return end.hash;
  });
