// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {ERC20} from "@openzeppelin/contracts/token/ERC20/ERC20.sol";
import {IERC20} from "@openzeppelin/contracts/token/ERC20/IERC20.sol";
import {ERC4626} from "@openzeppelin/contracts/token/ERC20/extensions/ERC4626.sol";
import {Math} from "@openzeppelin/contracts/utils/math/Math.sol";

/// A lending vault. Its yield is USDC that the sandbox mints to it.
contract GrowthVault is ERC4626 {
    /// The most that one withdrawal can take. A real vault has lent the rest out.
    uint256 public cashLimit;

    constructor(IERC20 usdc, string memory name_, string memory symbol_, uint256 cashLimit_)
        ERC20(name_, symbol_)
        ERC4626(usdc)
    {
        cashLimit = cashLimit_;
    }

    function setCashLimit(uint256 cashLimit_) external {
        cashLimit = cashLimit_;
    }

    function maxWithdraw(address owner) public view virtual override returns (uint256) {
        return Math.min(convertToAssets(balanceOf(owner)), cashLimit);
    }

    function maxRedeem(address owner) public view virtual override returns (uint256) {
        return Math.min(balanceOf(owner), convertToShares(cashLimit));
    }

    /// Shares have 18 decimals, USDC has 6.
    function _decimalsOffset() internal pure override returns (uint8) {
        return 12;
    }
}
