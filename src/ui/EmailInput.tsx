import { useState } from "react";
import { cn } from "@/core/classNames";
import { Input } from "./Input";

interface EmailInputProps {
  /** The text at the start; a later change of it leaves the field alone. */
  initialValue?: string | undefined;
  onEmailChange: (email: string) => void;
  onValidationChange?: ((valid: boolean) => void) | undefined;
  disabled?: boolean | undefined;
  placeholder?: string | undefined;
}

export function EmailInput({
  initialValue = "",
  onEmailChange,
  onValidationChange,
  disabled = false,
  placeholder = "Enter your email",
}: EmailInputProps) {
  const [email, setEmail] = useState(initialValue);
  const change = (text: string) => {
    setEmail(text);
    onEmailChange(text);
    onValidationChange?.(isEmail(text));
  };
  return (
    <Input
      value={email}
      onChangeText={change}
      editable={!disabled}
      placeholder={placeholder}
      aria-label="Email Input"
      aria-labelledby="emailLabel"
      aria-errormessage="emailError"
      autoCapitalize="none"
      autoComplete="email"
      autoCorrect={false}
      keyboardType="email-address"
      // On phones the colours change at once: there the styling can crash over a transition with "focus:".
      className={cn(
        "border-neutral-400 focus:border-black web:transition-colors web:duration-200",
        disabled && "bg-neutral-100",
      )}
    />
  );
}

/** Whether a text has the form of an e-mail address. Blanks around it count as part of it. */
const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
