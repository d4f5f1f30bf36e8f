// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {Account} from "../../chains/base/contracts/Account.sol";
import {OwnerValidator} from "./OwnerValidator.sol";

/// A smart account with an address of its own (Kernel 0.3.1). Its validator names the owner.
contract OwnedAccount is Account {
    OwnerValidator private validator;

    error AlreadyInitialized();

    /// The first byte of `root` is the kind of plug-in, and the rest is its address.
    function initialize(bytes21 root, address, bytes calldata owner, bytes calldata, bytes[] calldata)
        external
    {
        if (address(validator) != address(0)) revert AlreadyInitialized();
        validator = OwnerValidator(address(uint160(uint168(root))));
        validator.onInstall(owner);
    }

    function _validator() internal view override returns (address) {
        return address(validator);
    }

    function _owner() internal view override returns (address) {
        return validator.ownerOf(address(this));
    }
}
