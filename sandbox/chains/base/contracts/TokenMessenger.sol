// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {MessageTransmitter} from "./MessageTransmitter.sol";
import {Token} from "./Token.sol";

/// Moves USDC to another chain: it burns the tokens here and sends a message by which they are minted there.
/// The message's body has 228 bytes: version (4), burned token, recipient, amount, sender, highest fee, fee taken and
/// the block from which on the message is too old (32 each).
contract TokenMessenger {
    uint32 private constant VERSION = 1;

    Token private token;
    MessageTransmitter private transmitter;
    uint32 private remoteDomain;
    bytes32 private remoteMessenger;
    address private feeRecipient;

    event DepositForBurn(
        address indexed burnToken,
        uint256 amount,
        address indexed depositor,
        bytes32 mintRecipient,
        uint32 destinationDomain,
        uint256 maxFee
    );
    event MintAndWithdraw(
        address indexed mintRecipient,
        uint256 amount,
        address indexed mintToken,
        uint256 feeCollected,
        bytes32 sender,
        uint32 sourceDomain
    );

    constructor(
        Token token_,
        MessageTransmitter transmitter_,
        uint32 remoteDomain_,
        bytes32 remoteMessenger_,
        address feeRecipient_
    ) {
        token = token_;
        transmitter = transmitter_;
        remoteDomain = remoteDomain_;
        remoteMessenger = remoteMessenger_;
        feeRecipient = feeRecipient_;
    }

    function depositForBurn(
        uint256 amount,
        uint32 destinationDomain,
        bytes32 mintRecipient,
        address burnToken,
        bytes32 destinationCaller,
        uint256 maxFee,
        uint32 minFinalityThreshold
    ) external {
        require(amount > 0, "Amount must be nonzero");
        require(mintRecipient != bytes32(0), "Mint recipient must be nonzero");
        require(maxFee < amount, "Max fee must be less than amount");
        require(burnToken == address(token), "Burn token not supported");
        require(destinationDomain == remoteDomain, "No TokenMessenger for domain");
        token.transferFrom(msg.sender, address(this), amount);
        token.burn(amount);
        transmitter.sendMessage(
            destinationDomain,
            remoteMessenger,
            destinationCaller,
            minFinalityThreshold,
            abi.encodePacked(
                VERSION,
                bytes32(uint256(uint160(burnToken))),
                mintRecipient,
                amount,
                bytes32(uint256(uint160(msg.sender))),
                maxFee,
                uint256(0),
                uint256(0)
            )
        );
        emit DepositForBurn(
            burnToken, amount, msg.sender, mintRecipient, destinationDomain, maxFee
        );
    }

    function handleReceiveMessage(uint32 sourceDomain, bytes32 sender, bytes calldata body)
        external
    {
        require(msg.sender == address(transmitter), "Invalid message transmitter");
        require(
            sourceDomain == remoteDomain && sender == remoteMessenger,
            "Remote TokenMessenger unsupported"
        );
        uint256 expirationBlock = uint256(bytes32(body[196:228]));
        require(
            expirationBlock == 0 || expirationBlock > block.number,
            "Message expired and must be re-signed"
        );
        address recipient = address(uint160(uint256(bytes32(body[36:68]))));
        uint256 fee = uint256(bytes32(body[164:196]));
        uint256 amount = uint256(bytes32(body[68:100])) - fee;
        token.mint(recipient, amount);
        if (fee > 0) token.mint(feeRecipient, fee);
        emit MintAndWithdraw(
            recipient, amount, address(token), fee, bytes32(body[100:132]), sourceDomain
        );
    }
}
