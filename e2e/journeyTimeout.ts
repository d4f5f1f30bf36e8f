// A browser, an app and two chains start while other tests keep the machine busy.
jest.setTimeout(90_000);
