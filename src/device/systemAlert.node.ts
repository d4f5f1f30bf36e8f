import type { AlertButton } from "react-native";

export function systemAlert(_title: string, _message?: string, _buttons?: AlertButton[]) {}
