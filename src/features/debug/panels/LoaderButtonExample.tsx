import { useState } from "react";
import { Action, Section } from "../widgets";

export function LoaderButtonExample() {
  const [loading, setLoading] = useState(false);
  const shared = {
    loading,
    onPress() {
      setLoading(true);
      setTimeout(() => setLoading(false), 3000);
    },
  };
  return (
    <Section title="LoaderButton Example">
      <Action {...shared} label={loading ? "Loading..." : "Click to load"} />
      <Action {...shared} label="Outline Button" variant="outline" />
      <Action {...shared} label="Small Button" size="sm" />
      <Action
        {...shared}
        label={loading ? "Loading..." : "Center Loading Icon"}
        loaderClassName="absolute left-1/2 -ml-3"
      />
    </Section>
  );
}
