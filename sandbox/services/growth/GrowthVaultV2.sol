// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {IERC20} from "@openzeppelin/contracts/token/ERC20/IERC20.sol";
import {GrowthVault} from "./GrowthVault.sol";

/// A vault of the lending protocol's second version: it takes and pays out money, but every limit that
/// it states is 0. The app neither mints nor redeems, so those two stay refused.
contract GrowthVaultV2 is GrowthVault {
    constructor(IERC20 usdc, string memory name_, string memory symbol_, uint256 cashLimit_)
        GrowthVault(usdc, name_, symbol_, cashLimit_)
    {}

    function maxDeposit(address) public pure override returns (uint256) {
        return 0;
    }

    function maxMint(address) public pure override returns (uint256) {
        return 0;
    }

    function maxWithdraw(address) public pure override returns (uint256) {
        return 0;
    }

    function maxRedeem(address) public pure override returns (uint256) {
        return 0;
    }

    function deposit(uint256 assets, address receiver) public override returns (uint256 shares) {
        shares = previewDeposit(assets);
        _deposit(msg.sender, receiver, assets, shares);
    }

    function withdraw(uint256 assets, address receiver, address owner)
        public
        override
        returns (uint256 shares)
    {
        require(assets <= cashLimit, "Not enough cash");
        shares = previewWithdraw(assets);
        _withdraw(msg.sender, receiver, owner, assets, shares);
    }
}
