import type { LuckyDrawGroup } from "../model";
import { arrangeOwnDraws, type OwnDrawsView } from "./ownDraws";

const draws: Omit<LuckyDrawGroup, "shareCode">[] = [
  { id: "undated", type: "INSTANT", status: "ACTIVE" },
  { id: "closed", type: "INSTANT", status: "COMPLETED", createdAt: "2030-01-09" },
  { id: "old", type: "INSTANT", status: "ACTIVE", createdAt: "2030-01-02" },
  { id: "draft", type: "INSTANT", status: "DRAFT", createdAt: "2030-01-10" },
  {
    id: "soon",
    type: "SCHEDULED",
    status: "ACTIVE",
    createdAt: "2030-01-01",
    startTime: "2030-01-20",
  },
];
const groups = draws.map((draw) => ({ ...draw, shareCode: draw.id }));

test.each<[OwnDrawsView, string[]]>([
  [{ filter: "all" }, ["soon", "old", "undated", "closed"]],
  [{ filter: "all", drawType: "scheduled" }, ["soon"]],
  [{ filter: "closed", drawType: "instant" }, ["closed", "old", "undated"]],
])("%j lists %j", (view, ids) => {
  expect(arrangeOwnDraws(groups, view).map(({ id }) => id)).toEqual(ids);
});
