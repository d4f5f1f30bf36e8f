// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {IERC20} from "@openzeppelin/contracts/token/ERC20/IERC20.sol";
import {ECDSA} from "@openzeppelin/contracts/utils/cryptography/ECDSA.sol";

/// Holds one card's collateral. It pays out only through the coordinator, and only what its admin has signed.
contract Collateral {
    bytes32 private constant DOMAIN_TYPE =
        keccak256("EIP712Domain(string name,string version,uint256 chainId,address verifyingContract,bytes32 salt)");
    bytes32 private constant WITHDRAW_TYPE =
        keccak256("Withdraw(address user,address asset,uint256 amount,address recipient,uint256 nonce)");

    address public immutable admin;
    address public immutable coordinator;
    uint256 public adminNonce;

    constructor(address admin_, address coordinator_) {
        admin = admin_;
        coordinator = coordinator_;
    }

    function withdraw(
        address user,
        address asset,
        uint256 amount,
        address recipient,
        bytes32 salt,
        bytes calldata signature
    ) external {
        require(msg.sender == coordinator, "Collateral: not the coordinator");
        bytes32 domain = keccak256(
            abi.encode(DOMAIN_TYPE, keccak256("Collateral"), keccak256("2"), block.chainid, address(this), salt)
        );
        bytes32 message = keccak256(abi.encode(WITHDRAW_TYPE, user, asset, amount, recipient, adminNonce++));
        bytes32 digest = keccak256(abi.encodePacked("\x19\x01", domain, message));
        require(ECDSA.recover(digest, signature) == admin, "Collateral: invalid admin signature");
        require(IERC20(asset).transfer(recipient, amount), "Collateral: transfer failed");
    }
}
