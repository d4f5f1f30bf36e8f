/** Names a payment within its flow, e.g. by the id of a plan step, a sale or a draw. */
export interface PaymentId {
  flow: string;
  id: string;
}
