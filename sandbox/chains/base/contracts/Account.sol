// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

struct PackedUserOperation {
    address sender;
    uint256 nonce;
    bytes initCode;
    bytes callData;
    bytes32 accountGasLimits;
    uint256 preVerificationGas;
    bytes32 gasFees;
    bytes paymasterAndData;
    bytes signature;
}

struct Call {
    address to;
    uint256 value;
    bytes data;
}

/// The smart account to which a user's address delegates (EIP-7702). Only that address's key may sign for it.
/// It runs with the user's storage, so it keeps no state of its own.
contract Account {
    address private constant ENTRY_POINT = 0x0000000071727De22E5E9d8BAf0edAc6f37da032;

    error InvalidCaller();
    error InvalidNonce();
    error InvalidSignature();
    error UnsupportedMode();

    receive() external payable {}

    function validateUserOp(PackedUserOperation calldata op, bytes32 hash, uint256 missingFunds)
        external
        returns (uint256)
    {
        if (msg.sender != ENTRY_POINT) revert InvalidCaller();
        // Bits 80 and up choose the validator, and the account has only one.
        if (op.nonce >> 80 != uint160(_validator())) revert InvalidNonce();
        if (missingFunds > 0) {
            // The entry point checks for itself whether it was paid.
            (bool paid,) = msg.sender.call{value: missingFunds}("");
            paid;
        }
        return _signer(hash, op.signature) == _owner() ? 0 : 1;
    }

    function _validator() internal view virtual returns (address) {
        return address(0);
    }

    function _owner() internal view virtual returns (address) {
        return address(this);
    }

    /// Byte 0 of the mode: 0 for one call, 1 for a list. Byte 1: 0 to revert with a failing call, 1 to go on.
    function execute(bytes32 mode, bytes calldata data) external payable {
        if (msg.sender != ENTRY_POINT && msg.sender != address(this)) revert InvalidCaller();
        if (mode[0] > 0x01 || mode[1] > 0x01) revert UnsupportedMode();
        bool ignoreFailure = mode[1] == 0x01;
        if (mode[0] == 0x00) {
            _call(address(bytes20(data[:20])), uint256(bytes32(data[20:52])), data[52:], ignoreFailure);
            return;
        }
        Call[] memory calls = abi.decode(data, (Call[]));
        for (uint256 i = 0; i < calls.length; i++) {
            _call(calls[i].to, calls[i].value, calls[i].data, ignoreFailure);
        }
    }

    function _call(address to, uint256 value, bytes memory data, bool ignoreFailure) private {
        (bool done, bytes memory result) = to.call{value: value}(data);
        if (done || ignoreFailure) return;
        assembly {
            revert(add(result, 32), mload(result))
        }
    }

    function _signer(bytes32 hash, bytes calldata signature) private pure returns (address) {
        if (signature.length != 65) revert InvalidSignature();
        bytes32 signed = keccak256(abi.encodePacked("\x19Ethereum Signed Message:\n32", hash));
        return ecrecover(
            signed, uint8(signature[64]), bytes32(signature[:32]), bytes32(signature[32:64])
        );
    }
}
