// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {Address} from "@openzeppelin/contracts/utils/Address.sol";
import {Create2} from "@openzeppelin/contracts/utils/Create2.sol";
import {OwnedAccount} from "./OwnedAccount.sol";

/// Deploys an account with its first operation. The address follows from the set-up call and the index.
contract AccountFactory {
    function deployWithFactory(address, bytes calldata setUp, bytes32 index)
        external
        returns (address account)
    {
        bytes32 salt = keccak256(abi.encodePacked(setUp, index));
        bytes memory code = type(OwnedAccount).creationCode;
        account = Create2.computeAddress(salt, keccak256(code));
        if (account.code.length == 0) Address.functionCall(Create2.deploy(0, salt, code), setUp);
    }
}
