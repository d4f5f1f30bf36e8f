export { renderRouter } from "expo-router/testing-library";

// Expo Router's testing library replaces Reanimated with an incomplete mock, but only for modules
// that load after it. Undoing that gives every module the real library, whatever the import order.
jest.dontMock("react-native-reanimated");
