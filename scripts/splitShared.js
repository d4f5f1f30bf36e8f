/**
 * The bundler gives each route a file of its own, but puts whatever two of them share into one file
 * that every start waits for: with each feature the app would start later. This takes that file apart.
 * What the first screens need stays; the rest goes into a file for each set of routes that share it,
 * and is fetched with the first of them.
 *
 * File names keep the bundler's hashes of what they held before, so a page must not outlive its build.
 */
const { createHash } = require("node:crypto");

/** A module's definition ends in its id and those of its dependencies, and, for lazy ones, their files. */
const definition = /,(\d+),(\[[\d,]*\]|\{"0":.*\})\);\s*$/;

function splitShared({ artifacts, assets }, graph, options) {
  const shared = artifacts.find(({ filename }) => filename.includes("/__common-"));
  if (!shared) return { artifacts, assets };
  const folder = shared.filename.slice(0, shared.filename.lastIndexOf("/") + 1);
  const idOf = options.createModuleId;

  const codeOf = new Map(
    modulesIn(shared.source).map((code) => [Number(definition.exec(code)[1]), code]),
  );
  if (codeOf.size !== shared.metadata.modulePaths.length) {
    throw new Error(
      "The bundler writes its files differently now: scripts/splitShared.js can't read them.",
    );
  }

  /** The modules that have to be there before one can run. */
  const closures = new Map();
  function closure(path) {
    let found = closures.get(path);
    if (found) return found;
    closures.set(path, (found = new Set([path])));
    for (const inner of found) {
      for (const { absolutePath, data } of graph.dependencies.get(inner)?.dependencies.values() ??
        []) {
        if (absolutePath && !data.data.asyncType) found.add(absolutePath);
      }
    }
    return found;
  }

  const lazy = new Set();
  for (const { dependencies } of graph.dependencies.values()) {
    for (const { absolutePath, data } of dependencies.values()) {
      if (absolutePath && data.data.asyncType) lazy.add(absolutePath);
    }
  }

  const start = new Set([...graph.entryPoints].flatMap((path) => [...closure(path)]));

  const owners = new Map();
  for (const target of lazy) {
    for (const path of closure(target)) {
      if (start.has(path) || !codeOf.has(idOf(path))) continue;
      owners.set(path, [...(owners.get(path) ?? []), idOf(target)]);
    }
  }
  const groups = new Map();
  for (const [path, routes] of owners) {
    const key = routes.sort((a, b) => a - b).join();
    groups.set(key, [...(groups.get(key) ?? []), path]);
  }

  const fileOf = new Map();
  const made = [...groups.values()].map((paths) => {
    const source = paths.map((path) => codeOf.get(idOf(path))).join("\n");
    const hash = createHash("md5").update(source).digest("hex");
    const filename = `${folder}shared-${hash}.js`;
    for (const path of paths) {
      fileOf.set(path, `/${filename}`);
      codeOf.delete(idOf(path));
    }
    const metadata = { ...shared.metadata, isAsync: true, modulePaths: paths, paths: {} };
    return { ...shared, filename, originFilename: filename, source, metadata };
  });

  /**
   * Which files have to be there before another. A module's dependencies are shared by at least the
   * routes that share the module, so this never runs in a circle.
   */
  const needs = {};
  for (const { filename, metadata } of [...artifacts, ...made]) {
    const own = `/${filename}`;
    const files = (metadata?.modulePaths ?? []).flatMap((path) =>
      [...closure(path)].map((inner) => fileOf.get(inner)),
    );
    const others = [...new Set(files)].filter((file) => file && file !== own);
    if (metadata?.isAsync && others.length > 0) needs[own] = others;
  }

  shared.source = [`(${waitForShared})(${JSON.stringify(needs)});`, ...codeOf.values()].join("\n");
  shared.metadata.modulePaths = shared.metadata.modulePaths.filter((path) => !fileOf.has(path));

  // What was loaded lazily from the shared file had no file to load; now it has.
  const moved = new Map(
    [...lazy].filter((path) => fileOf.has(path)).map((path) => [idOf(path), fileOf.get(path)]),
  );
  for (const artifact of [...artifacts, ...made]) {
    if (artifact.type !== "js" || moved.size === 0) continue;
    artifact.source = modulesIn(artifact.source)
      .map((code) =>
        code.replace(definition, (_, id, list) => `,${id},${withFiles(list, moved)});`),
      )
      .join("\n");
  }
  return { artifacts: [...artifacts, ...made], assets };
}

const modulesIn = (source) => source.split(/\n(?=__d\()/);

function withFiles(list, moved) {
  const known = JSON.parse(list);
  const { paths, ...ids } = Array.isArray(known) ? { ...known } : known;
  const files = Object.values(ids).filter((id) => moved.has(id));
  if (files.length === 0) return list;
  return JSON.stringify({
    ...ids,
    paths: { ...paths, ...Object.fromEntries(files.map((id) => [id, moved.get(id)])) },
  });
}

/** Runs in the browser, before the app: fetches what a file needs, then the file. */
function waitForShared(needs) {
  let load;
  Object.defineProperty(globalThis, "__loadBundleAsync", {
    get: () => load,
    set(fetchFile) {
      load = (file) => Promise.all((needs[file] ?? []).map(load)).then(() => fetchFile(file));
    },
  });
}

module.exports = { splitShared };
