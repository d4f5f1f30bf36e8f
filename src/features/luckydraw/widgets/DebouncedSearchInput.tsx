import { useEffect, useState, type ComponentProps } from "react";
import { useDebouncedCallback } from "use-debounce";
import { SearchInput } from "@/ui/SearchInput";

export const SEARCH_DEBOUNCE_MS = 300;

interface DebouncedSearchOptions {
  onSearch: (text: string) => void;
  wait?: number | undefined;
  initialValue?: string | undefined;
}

/** Holds a search field's text, and reports it once typing has paused. */
export function useDebouncedSearch({
  onSearch,
  wait = SEARCH_DEBOUNCE_MS,
  initialValue = "",
}: DebouncedSearchOptions) {
  const [inputValue, setText] = useState(initialValue);
  const [isPending, setPending] = useState(false);
  const debouncer = useDebouncedCallback((text: string) => {
    setPending(false);
    onSearch(text);
  }, wait);
  useEffect(() => () => debouncer.cancel(), [debouncer]);

  function handleChangeText(text: string) {
    setText(text);
    setPending(true);
    debouncer(text);
  }
  return {
    inputValue,
    setInputValue: handleChangeText,
    handleChangeText,
    handleClear: () => handleChangeText(""),
    isPending,
    cancel: () => {
      debouncer.cancel();
      setPending(false);
    },
    flush: () => void debouncer.flush(),
    debouncer,
  };
}

type DebouncedSearchInputProps = DebouncedSearchOptions &
  Partial<ComponentProps<typeof SearchInput>> & {
    containerClassName?: string;
    showLoadingIndicator?: boolean;
    loadingIndicatorColor?: string;
  };

export function DebouncedSearchInput({
  onSearch,
  wait,
  initialValue,
  placeholder = "Search...",
  containerClassName = "",
  showLoadingIndicator = true,
  loadingIndicatorColor = "#6c757d",
  ...props
}: DebouncedSearchInputProps) {
  const search = useDebouncedSearch({ onSearch, wait, initialValue });
  return (
    <SearchInput
      value={search.inputValue}
      onChangeText={search.handleChangeText}
      placeholder={placeholder}
      busy={showLoadingIndicator && search.isPending}
      busyColor={loadingIndicatorColor}
      className={containerClassName}
      {...props}
    />
  );
}
