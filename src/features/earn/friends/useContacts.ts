import { useCallback, useEffect, useMemo, useState } from "react";
import { logger } from "@/core/logger";
import type { ContactsPermission } from "@/device/addressBook";
import {
  askContactsPermission,
  contactsPermission,
  openContactsSettings,
  readAddressBook,
} from "@/device/contacts";
import { filterByName, toDeviceContacts, type DeviceContact } from "./model";

const log = logger.child({ hook: "useContacts" });
const none: DeviceContact[] = [];

async function disableContactsSync() {
  log.info("Disabling contacts sync to open settings");
  try {
    await openContactsSettings();
    return true;
  } catch (error) {
    log.error("Failed to open settings", error);
    return false;
  }
}

/** The device's address book and its permission. Every mount reads them for itself. */
export function useContacts({ autoSync = true } = {}) {
  const [contacts, setContacts] = useState(none);
  const [loading, setLoading] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [searchQuery, setSearchQuery] = useState("");
  const [permissionStatus, setPermissionStatus] = useState<ContactsPermission>();

  const checkPermission = useCallback(async (): Promise<ContactsPermission> => {
    try {
      const status = await contactsPermission();
      setPermissionStatus(status);
      return status;
    } catch (failure) {
      log.error("Failed to check contacts permission", failure);
      return "undetermined";
    }
  }, []);

  const requestContactsPermission = useCallback(async () => {
    try {
      const status = await askContactsPermission();
      setPermissionStatus(status);
      return status === "granted";
    } catch (failure) {
      log.error("Failed to request contacts permission", failure);
      setError("Failed to request contacts permission");
      setLoading(false);
      return false;
    }
  }, []);

  const syncContacts = useCallback(async () => {
    if ((await checkPermission()) !== "granted") {
      log.info("Sync skipped - no permission granted");
      return false;
    }
    setLoading(true);
    setError(null);
    try {
      setContacts(toDeviceContacts(await readAddressBook()));
      return true;
    } catch (failure) {
      log.error("Failed to fetch contacts from device", failure);
      setError("Failed to sync contacts");
      return false;
    } finally {
      setLoading(false);
    }
  }, [checkPermission]);

  useEffect(() => {
    void (autoSync ? syncContacts() : checkPermission());
  }, [autoSync, syncContacts, checkPermission]);

  const filtered = useMemo(() => filterByName(contacts, searchQuery), [contacts, searchQuery]);

  return {
    contacts,
    // Contacts stay on the device, so none can be recognised as a user.
    zorviFriends: none,
    filteredZorviFriends: none,
    otherContacts: contacts,
    filteredOtherContacts: filtered,
    loading,
    error,
    searchQuery,
    permissionStatus,
    syncContacts,
    refreshContacts: syncContacts,
    checkPermission,
    requestContactsPermission,
    disableContactsSync,
    handleSearch: (query: string) => setSearchQuery(query),
    clearSearch: () => setSearchQuery(""),
  };
}
