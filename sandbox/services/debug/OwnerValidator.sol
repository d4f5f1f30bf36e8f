// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

/// The ECDSA validator: it knows whose key signs for each account that has installed it.
contract OwnerValidator {
    mapping(address account => address) public ownerOf;

    function onInstall(bytes calldata owner) external {
        ownerOf[msg.sender] = address(bytes20(owner));
    }
}
