/** A filter as the schema writes it: conditions on fields, which may be nested in "and" and "or". */
export interface Filter {
  and?: Filter[];
  or?: Filter[];
  [field: string]: unknown;
}

type Record = { [field: string]: unknown };

export const matches = (record: Record, { and = [], or, ...fields }: Filter): boolean =>
  and.every((filter) => matches(record, filter)) &&
  (!or || or.some((filter) => matches(record, filter))) &&
  Object.entries(fields).every(([field, condition]) => {
    const { equalTo, in: wanted } = condition as { equalTo?: string; in?: unknown[] };
    const value = record[field];
    return (equalTo === undefined || value === equalTo) && (!wanted || wanted.includes(value));
  });

/** A cursor names a record, so that pages stay consistent while new records arrive. */
const cursorOf = ({ id }: { id: string }) => Buffer.from(id).toString("base64url");

export function pageOf<Node extends { id: string }>(
  nodes: Node[],
  { first, after }: { first?: number; after?: string },
) {
  const start = after ? nodes.findIndex((node) => cursorOf(node) === after) + 1 : 0;
  if (after && start === 0) throw new Error("The cursor is of another list");
  const page = nodes.slice(start, first === undefined ? undefined : start + first);
  return {
    nodes: page,
    pageInfo: {
      hasNextPage: start + page.length < nodes.length,
      hasPreviousPage: start > 0,
      startCursor: page[0] && cursorOf(page[0]),
      endCursor: page.length > 0 ? cursorOf(page.at(-1)!) : undefined,
    },
    totalCount: nodes.length,
  };
}
