// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {ECDSA} from "@openzeppelin/contracts/utils/cryptography/ECDSA.sol";
import {Collateral} from "./Collateral.sol";

/// Lets collateral out when the card platform's executor has signed for it, once and in time.
contract Coordinator {
    address public immutable executor;

    constructor(address executor_) {
        executor = executor_;
    }

    function withdrawAsset(
        address collateralProxy,
        address asset,
        uint256 amount,
        address recipient,
        uint256 expiresAt,
        bytes32 executorPublisherSalt,
        bytes memory executorPublisherSig,
        bytes32[] memory adminSalts,
        bytes[] memory adminSignatures,
        bool directTransfer
    ) external {
        require(block.timestamp <= expiresAt, "Coordinator: signature expired");
        require(directTransfer, "Coordinator: only direct transfers");
        require(adminSalts.length == 1 && adminSignatures.length == 1, "Coordinator: one admin must sign");
        bytes32 digest = digestOf(collateralProxy, asset, amount, recipient, expiresAt, executorPublisherSalt);
        require(ECDSA.recover(digest, executorPublisherSig) == executor, "Coordinator: invalid executor signature");
        Collateral(collateralProxy).withdraw(msg.sender, asset, amount, recipient, adminSalts[0], adminSignatures[0]);
    }

    /// What the executor signs. The proxy's nonce makes the signature good for one withdrawal.
    function digestOf(address proxy, address asset, uint256 amount, address recipient, uint256 expiresAt, bytes32 salt)
        public
        view
        returns (bytes32)
    {
        uint256 nonce = Collateral(proxy).adminNonce();
        return keccak256(abi.encode(block.chainid, proxy, asset, amount, recipient, expiresAt, salt, nonce));
    }
}
