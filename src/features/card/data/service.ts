import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { decimal, orNone, status } from "@/core/api/schemas";
import { isNotFound, unwrap, unwrapData } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import type {
  CardActivation,
  CardBalances,
  CardLimit,
  CardUpdate,
  EncryptedCardValue,
  EncryptedPin,
  EncryptedSecrets,
  IssuedCard,
} from "./model";

/** `syncWithRemote` has the backend ask the card platform before it answers. */
export interface CardsQuery {
  syncWithRemote?: boolean | undefined;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /vevozavo/card": { query: CardsQuery; data: IssuedCard };
    "GET /vevozavo/cards": { query: CardsQuery; data: IssuedCard[] };
    "PATCH /vevozavo/card": { body: CardUpdate; data: IssuedCard };
    "POST /vevozavo/card/activate": { body: CardActivation; data: IssuedCard };
    "POST /vevozavo/card/replace": { data: IssuedCard };
    "GET /vevozavo/users/balances": { data: CardBalances };
    "GET /vevozavo/card/secrets": { data: EncryptedSecrets };
    "GET /vevozavo/card/pin": { data: EncryptedPin };
    "PUT /vevozavo/card/pin": { body: { encryptedPin: EncryptedCardValue } };
  }
}

const log = logger.child({ service: "CardOperationService" });

const card = z.object({
  id: z.string(),
  status,
  limit: z.object({ amount: orNone(decimal) }).nullish(),
});
const balances = z.object({ spendingPower: z.number(), creditLimit: z.number() });

const inSession = (sessionId: string) => ({ params: { header: { SessionId: sessionId } } });

const updateCard = async (body: CardUpdate) =>
  unwrapData(
    await fetchClient.PATCH("/vevozavo/card", { body }),
    "No data returned from updateCard",
    card,
  );

export const cardOperationService = {
  /** Null only for a 404: any other failure must not read as "this user has no card". */
  getCard: async (syncWithRemote = false): Promise<IssuedCard | null> => {
    const query = { syncWithRemote };
    const result = await fetchClient.GET("/vevozavo/card", { params: { query } });
    if (!isNotFound(result)) return unwrapData(result, "No data returned from getCard", card);
    log.debug("Card not found (404) - user may not have a card yet");
    return null;
  },

  getCards: async (query: CardsQuery = {}) =>
    unwrapData(
      await fetchClient.GET("/vevozavo/cards", { params: { query } }),
      "No data returned from getCards",
      z.array(card),
    ),

  getUserBalances: async () =>
    unwrapData(
      await fetchClient.GET("/vevozavo/users/balances"),
      "No data returned from getUserBalances",
      balances,
    ),

  activateCard: async (body: CardActivation) =>
    unwrapData(
      await fetchClient.POST("/vevozavo/card/activate", { body }),
      "No data returned from activateCard",
      card,
    ),

  replaceCard: async () =>
    unwrapData(
      await fetchClient.POST("/vevozavo/card/replace"),
      "No data returned from replaceCard",
      card,
    ),

  updateCard,
  lockCard: () => updateCard({ status: "locked" }),
  unlockCard: () => updateCard({ status: "active" }),
  updateCardLimit: (limit: CardLimit) => updateCard({ limit }),

  getCardSecrets: async (sessionId: string) =>
    unwrapData(
      await fetchClient.GET("/vevozavo/card/secrets", inSession(sessionId)),
      "No data returned from getCardSecrets",
    ),

  getCardPin: async (sessionId: string) => {
    log.info("Getting card PIN");
    return unwrapData(
      await fetchClient.GET("/vevozavo/card/pin", inSession(sessionId)),
      "No data returned from getCardPin",
    );
  },

  updateCardPin: async (sessionId: string, encryptedPin: EncryptedCardValue) => {
    const options = { ...inSession(sessionId), body: { encryptedPin } };
    unwrap(await fetchClient.PUT("/vevozavo/card/pin", options));
  },

  isCardActive: (issued: IssuedCard) => issued.status === "active",
  isCardLocked: (issued: IssuedCard) => issued.status === "locked",
  canActivateCard: (issued: IssuedCard) => issued.status === "notActivated",
  formatCardNumber: (last4: string) => `•••• •••• •••• ${last4}`,
  formatCardExpiry: (month: string, year: string) => `${month}/${year.slice(-2)}`,
};
