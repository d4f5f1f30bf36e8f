/**
 * Metro gives each route a file of its own, but puts whatever two of them share into one file,
 * `__common`, that every start waits for: with each feature the app would start later. This splits that
 * file. What the first screens need stays; the rest is grouped by the routes that share it, and is
 * fetched with the first of them.
 */
const { createHash } = require("node:crypto");

/** A module's definition ends in its id and those of its dependencies, and, for lazy ones, their files. */
const definition = /,(\d+),(\[[\d,]*\]|\{"0":.*\})\);\s*$/;

/** A group with less code than this, in characters, isn't worth a request of its own. */
const smallGroup = 30_000;

function splitShared({ artifacts, assets }, graph, options) {
  const shared = artifacts.find(({ filename }) => filename.includes("/__common-"));
  if (!shared) return { artifacts, assets };
  const folder = shared.filename.slice(0, shared.filename.lastIndexOf("/") + 1);
  const idOf = options.createModuleId;

  const codeOf = new Map(
    modulesIn(shared.source).map((code) => [Number(definition.exec(code)?.[1]), code]),
  );
  if (codeOf.has(NaN) || codeOf.size !== shared.metadata.modulePaths.length) {
    console.warn(
      "Warning: Metro writes its files differently now, and scripts/splitShared.js can't read them. The app works, but starts later in a browser.",
    );
    return { artifacts, assets };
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
  const groups = groupBy(owners.keys(), (path) => owners.get(path).join());
  const sizeOf = (paths) => paths.reduce((sum, path) => sum + codeOf.get(idOf(path)).length, 0);
  const large = groups.filter((paths) => sizeOf(paths) >= smallGroup);
  // Small groups are joined where they need the same large ones, so no route waits for one it doesn't use.
  const joined = groupBy(groups.filter((paths) => !large.includes(paths)).flat(), (path) =>
    large.map((paths) => paths.some((inner) => closure(path).has(inner))).join(),
  );

  const fileOf = new Map();
  const made = [...large, ...joined].map((paths) => {
    const source = paths.map((path) => codeOf.get(idOf(path))).join("\n");
    const filename = `${folder}shared-${md5(source)}.js`;
    for (const path of paths) {
      fileOf.set(path, `/${filename}`);
      codeOf.delete(idOf(path));
    }
    const metadata = { ...shared.metadata, isAsync: true, modulePaths: paths, paths: {} };
    return { ...shared, filename, originFilename: filename, source, metadata };
  });

  /**
   * Which files have to be there before another. A module's dependencies are shared by at least the
   * routes that share the module, and need no other large groups than it does, so this never runs in a
   * circle.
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

  // Every start loads this table, so it names each shared file once and refers to it by number.
  const names = made.map(({ filename }) => `/${filename}`);
  const numbered = Object.entries(needs).map(([own, files]) => [
    own,
    files.map((file) => names.indexOf(file)),
  ]);
  const table = `${JSON.stringify(names)},${JSON.stringify(Object.fromEntries(numbered))}`;
  shared.source = [`(${waitForShared})(${table});`, ...codeOf.values()].join("\n");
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
  return { artifacts: withFreshNames([...artifacts, ...made]), assets };
}

function groupBy(items, keyOf) {
  const groups = new Map();
  for (const item of items) {
    const key = keyOf(item);
    groups.set(key, [...(groups.get(key) ?? []), item]);
  }
  return [...groups.values()];
}

const md5 = (text) => createHash("md5").update(text).digest("hex");

/**
 * The hashes in the file names stand for what the files held before the split, so a browser could take
 * a cached file for a changed one. The files name each other, so all get a hash of the whole build.
 */
function withFreshNames(artifacts) {
  const scripts = artifacts.filter(({ type }) => type === "js");
  const build = md5(scripts.map(({ source }) => source).join());
  const rename = (text) =>
    text.replace(/(?<=-)[\da-f]{32}(?=\.js\b)/g, (hash) => md5(hash + build));
  for (const script of scripts) {
    script.filename = rename(script.filename);
    script.source = rename(script.source);
    script.metadata = { ...script.metadata, requires: script.metadata.requires?.map(rename) };
  }
  return artifacts;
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

/**
 * Runs in the browser, before the app. A file and all that it needs are downloaded at once, but run in
 * order: Expo runs a module as soon as it is defined, and one whose imports are missing stays broken.
 */
function waitForShared(names, needs) {
  const requested = new Set();
  function preload(href) {
    if (requested.has(href)) return;
    requested.add(href);
    const link = { rel: "preload", as: "script", href };
    document.head.append(Object.assign(document.createElement("link"), link));
  }

  let load;
  Object.defineProperty(globalThis, "__loadBundleAsync", {
    get: () => load,
    set(runFile) {
      load = (file) => {
        preload(file);
        const others = (needs[file] ?? []).map((number) => load(names[number]));
        return Promise.all(others).then(() => runFile(file));
      };
    },
  });
}

module.exports = { splitShared };
