/**
 * The request and reply types of the backend's paths, used by `fetchClient` and `$api`.
 * Every service adds its own paths, in its own file:
 *
 *     declare module "@/core/api/endpoints" {
 *       interface Endpoints {
 *         "GET /v1/points/earnings": { query: { skip: number; take: number }; data: PointsEarning[] };
 *         "POST /v1/luckydraw/groups/{shareCode}/join": { data: JoinResult };
 *         "PATCH /v1/luckydraw/groups/id/{groupId}": { body: GroupUpdate; data: LuckyDrawGroup };
 *       }
 *     }
 *
 *     export const getEarnings = async (skip = 0, take = 20) =>
 *       unwrapData(
 *         await fetchClient.GET("/v1/points/earnings", { params: { query: { skip, take } } }),
 *         "No data returned from getEarnings",
 *       );
 *
 * An entry may name
 * - `query`, `body`: what the call sends; with a question mark (`query?: …`) it may be left out.
 *   Values of `query` that are undefined are not sent. A `FormData` body goes out as a form.
 * - `data`: the payload in the backend's envelope, or `reply`: the whole body of a reply without one.
 * The placeholders of the path need no entry: the call must fill them through `params.path`.
 *
 * A path belongs to one service; whoever else needs it calls that service or its query.
 */
export interface Endpoints {
  "GET /health": { reply: { status?: string } };
}

/** The body of a successful reply. */
export interface ApiEnvelope<Data> {
  success: boolean;
  data?: Data | null;
}

export type Method = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";

export type PathOf<M extends Method> = keyof Endpoints extends infer Key
  ? Key extends `${M} ${infer Path}`
    ? Path
    : never
  : never;

type Entry<M extends Method, Path extends string> = Endpoints[`${M} ${Path}` & keyof Endpoints];

/** The body of a successful reply; a reply may also come without one. */
export type ReplyOf<M extends Method, Path extends string> =
  | (Entry<M, Path> extends { reply: infer Reply }
      ? Reply
      : Entry<M, Path> extends { data: infer Data }
        ? ApiEnvelope<Data>
        : ApiEnvelope<unknown>)
  | undefined;

type Placeholder<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? Name | Placeholder<Rest>
  : never;

type Headers = Record<string, string | undefined>;
type PickIfPresent<E, Name extends string> = Pick<E, Name & keyof E>;
type Empty = Record<never, never>;
/** A property that is required only if its content has a required field. */
type RequiredIfNeeded<Name extends string, Content> = Empty extends Content
  ? { [N in Name]?: Content }
  : { [N in Name]: Content };

type Params<E, Path extends string> = PickIfPresent<E, "query"> & { header?: Headers } & ([
    Placeholder<Path>,
  ] extends [never]
    ? Empty
    : { path: Record<Placeholder<Path>, string | number> });

/** The options of one call. */
export type OptionsOf<M extends Method, Path extends string> = RequiredIfNeeded<
  "params",
  Params<Entry<M, Path>, Path>
> &
  PickIfPresent<Entry<M, Path>, "body"> & {
    /** Extra headers for this call; undefined values are skipped. `params.header` does the same. */
    headers?: Headers;
    signal?: AbortSignal;
    /** Replaces the default time limit, in milliseconds. */
    timeout?: number;
  };

/** The arguments after the path. The options are optional when they have no required field. */
export type Arguments<Options, More extends unknown[] = []> = Empty extends Options
  ? [options?: Options, ...more: More]
  : [options: Options, ...more: More];
