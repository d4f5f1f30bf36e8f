import { Image, type ImageProps } from "@/ui/Image";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { ChainId } from "@/wallet/chains";

interface NetworkOptionProps {
  chainId: ChainId;
  name: string;
  icon: ImageProps["source"];
  onPress: (chainId: ChainId) => void;
}

export function NetworkOption({ chainId, name, icon, onPress }: NetworkOptionProps) {
  return (
    <Pressable
      role="button"
      onPress={() => onPress(chainId)}
      className="flex-row items-center gap-3 rounded-2xl bg-white p-4 active:opacity-60"
    >
      <Image source={icon} className="size-8" />
      <ThemedText type="Body/MD/Semi-bold" className="flex-1 text-neutral-900">
        Send via {name}
      </ThemedText>
      <ChevronRight width={12} height={12} className="text-neutral-600" />
    </Pressable>
  );
}
