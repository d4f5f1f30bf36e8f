module.exports = (api) => {
  api.cache(true);
  return {
    presets: [["babel-preset-expo", { jsxImportSource: "nativewind" }], "nativewind/babel"],
    // Jest loads modules with `require` and knows no `import()`.
    env: { test: { plugins: ["@babel/plugin-transform-dynamic-import"] } },
  };
};
