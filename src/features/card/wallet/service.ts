import { fetchClient } from "@/core/api/client";
import { unwrapData } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import { provisioningKit as kit, type Tokenization } from "@/device/walletProvisioning";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /vevozavo/card/processor-details": {
      data: { processorCardId: string; timeBasedSecret?: string };
    };
  }
}

const log = logger.child({ service: "AppleWalletService" });

let initializing: Promise<void> | undefined;

async function getProcessorDetails() {
  const details = unwrapData(
    await fetchClient.GET("/vevozavo/card/processor-details"),
    "No processor details returned",
  );
  const { processorCardId, timeBasedSecret } = details;
  log.info("Processor details fetched", { processorCardId, isComplete: !!timeBasedSecret });
  return details;
}

export const appleWalletService = {
  /** Once per process; only a failed attempt is made again. */
  initialize: () =>
    (initializing ??= kit.initialize().then(
      () => log.info("Provisioning kit initialized"),
      (error: unknown) => {
        initializing = undefined;
        throw error;
      },
    )),

  canAddCard: async () =>
    (await Promise.all([kit.isPassLibraryAvailable(), kit.canAddPaymentPass()])).every(Boolean),

  getProcessorDetails,

  initializeTokenization: async () => {
    const { processorCardId, timeBasedSecret } = await getProcessorDetails();
    if (!timeBasedSecret) throw new Error("timeBasedSecret not available");
    log.info("Starting tokenization", { processorCardId });
    return kit.startTokenization({ cardId: processorCardId, cardSecret: timeBasedSecret });
  },

  canAddWithIdentifier: async (identifier: string | undefined) =>
    identifier ? kit.canAddPassFor(identifier) : true,

  isCardInWallet: async (last4: string) => {
    const [inPhone, inWatch] = await Promise.all([kit.hasPass(last4), kit.hasRemotePass(last4)]);
    log.info("Card in wallet", { inPhone, inWatch });
    return { inPhone, inWatch };
  },

  completeProvisioning: (tokenization: Tokenization) => kit.presentAddPassView(tokenization),
};
