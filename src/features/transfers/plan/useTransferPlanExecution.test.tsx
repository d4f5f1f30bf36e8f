import { act, renderHook, waitFor } from "@testing-library/react-native";
import base from "../../../../sandbox/services/base";
import solana from "../../../../sandbox/services/solana";
import { queryClient } from "@/core/queryClient";
import { store } from "@/core/store";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { withQueries } from "@/core/testing/withQueries";
import { addToastHost } from "@/ui/toast/toast";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { createPlanOnce } from "./createPlanOnce";
import type { PendingTransferInfo } from "./model";
import { useActivePlan, useCreatePlan, usePlanDetail } from "./queries";
import { transferPlanSheetVisibleAtom } from "./state";
import { useTransferPlanExecution } from "./useTransferPlanExecution";

const sandbox = useSandbox();
beforeAll(async () => {
  const { use } = sandbox.world;
  await Promise.all([use(base).open(), use(solana).open()]);
}, 30_000);

afterAll(() => queryClient.clear());

const wrapper = withQueries(queryClient);

test("a plan runs by itself, and resumes after a failure when its sheet is opened", async () => {
  jest.spyOn(console, "warn").mockImplementation();
  const toasts: string[] = [];
  addToastHost({ show: ({ text1 }) => toasts.push(text1), hide: () => {} });
  const { evm } = await signIn(sandbox, "ann");
  const { result, rerender } = renderHook(
    ({ planId }: { planId: string | null }) => ({
      execution: useTransferPlanExecution(planId),
      plan: usePlanDetail(planId).data,
      createPlan: useCreatePlan().mutateAsync,
      activePlan: useActivePlan(),
      portfolio: usePortfolio(),
    }),
    { wrapper, initialProps: { planId: null as string | null } },
  );
  await waitFor(() => expect(result.current.portfolio.usdc?.balanceUsd).toBe("250"), {
    timeout: 20_000,
  });
  expect(result.current.execution).toMatchObject({ currentStepIndex: -1, canExecute: false });

  sandbox.fault({ path: "/attestation/v2/burn/*", status: 503, body: "" });
  const move: PendingTransferInfo = {
    sourceChain: "SOLANA_DEVNET",
    destChain: "BASE_SEPOLIA",
    transferType: "fast",
    fee: "0.002001",
    amountDisplay: "20",
    amount: "20002001",
    recipient: evm,
  };
  const { planId } = await act(() => createPlanOnce(move, result.current.createPlan));
  rerender({ planId });
  await waitFor(() => expect(toasts).toEqual(["Failed to fetch CCTP fees: Service Unavailable"]));
  expect(result.current.execution).toMatchObject({ currentStepIndex: 0, isExecuting: false });
  expect(result.current.activePlan).toMatchObject({ planId });

  act(() => store.set(transferPlanSheetVisibleAtom, true));
  await waitFor(() => expect(result.current.plan?.status).toBe("COMPLETED"), { timeout: 20_000 });
  await waitFor(() => {
    const { usdc, solanaUsdc } = result.current.portfolio;
    expect([usdc?.balanceUsd, solanaUsdc?.balanceUsd]).toEqual(["270", "79.997999"]);
  });
  expect(result.current.activePlan).toBeNull();
  expect(toasts).toHaveLength(1);
}, 60_000);
