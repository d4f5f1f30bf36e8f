import { configure } from "@testing-library/react-native";

// With a cold cache, Babel compiles lazily loaded modules during a wait, while the builds use every core.
jest.setTimeout(90_000);
configure({ asyncUtilTimeout: 30_000 });
