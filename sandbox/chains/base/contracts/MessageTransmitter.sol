// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

interface MessageHandler {
    function handleReceiveMessage(uint32 sourceDomain, bytes32 sender, bytes calldata body) external;
}

/// CCTP's message transmitter: emits outgoing messages, and accepts incoming ones that both attesters signed.
/// A message begins with 148 bytes: version, source and destination domain (4 each), nonce, sender, recipient and
/// the only caller that may take it in (32 each), and how final the source had to be and was (4 each).
contract MessageTransmitter {
    uint32 private constant VERSION = 1;
    uint32 private constant DOMAIN = 6;

    address[2] public attesters;
    mapping(bytes32 => uint256) public usedNonces;

    event MessageSent(bytes message);

    constructor(address first, address second) {
        attesters = [first, second];
    }

    function sendMessage(
        uint32 destinationDomain,
        bytes32 recipient,
        bytes32 destinationCaller,
        uint32 minFinalityThreshold,
        bytes calldata body
    ) external {
        // The nonce and the finality reached are filled in by whoever signs the message.
        emit MessageSent(
            bytes.concat(
                abi.encodePacked(VERSION, DOMAIN, destinationDomain, bytes32(0)),
                bytes32(uint256(uint160(msg.sender))),
                recipient,
                destinationCaller,
                abi.encodePacked(minFinalityThreshold, uint32(0)),
                body
            )
        );
    }

    function receiveMessage(bytes calldata message, bytes calldata attestation)
        external
        returns (bool)
    {
        require(attestation.length == 130, "Invalid attestation length");
        bytes32 hash = keccak256(message);
        require(_signer(hash, attestation[:65]) == attesters[0], "Invalid signature: not attester");
        require(_signer(hash, attestation[65:]) == attesters[1], "Invalid signature: not attester");

        require(uint32(bytes4(message[8:12])) == DOMAIN, "Invalid destination domain");
        address caller = address(uint160(uint256(bytes32(message[108:140]))));
        require(caller == address(0) || caller == msg.sender, "Invalid caller for message");
        bytes32 nonce = bytes32(message[12:44]);
        require(usedNonces[nonce] == 0, "Nonce already used");
        usedNonces[nonce] = 1;

        MessageHandler(address(uint160(uint256(bytes32(message[76:108]))))).handleReceiveMessage(
            uint32(bytes4(message[4:8])), bytes32(message[44:76]), message[148:]
        );
        return true;
    }

    function _signer(bytes32 hash, bytes calldata signature) private pure returns (address) {
        return ecrecover(
            hash, uint8(signature[64]), bytes32(signature[:32]), bytes32(signature[32:64])
        );
    }
}
