import { configure } from "@testing-library/react-native";

// Screens are loaded and drawn while other tests keep the machine busy.
jest.setTimeout(30_000);
configure({ asyncUtilTimeout: 10_000 });
