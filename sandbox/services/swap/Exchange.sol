// SPDX-License-Identifier: MIT
pragma solidity ^0.8.28;

import {Token} from "../../chains/base/contracts/Token.sol";

/// Trades bitcoin for USDC at a settable price. It answers the calls of Aerodrome's router and of
/// Uniswap V3's router and quoter, and holds the pools' tokens itself.
contract Exchange {
    error InsufficientOutputAmount();

    struct Route {
        address from;
        address to;
        bool stable;
        address factory;
    }

    struct QuoteParams {
        address tokenIn;
        address tokenOut;
        uint256 amountIn;
        uint24 fee;
        uint160 sqrtPriceLimitX96;
    }

    struct SwapParams {
        address tokenIn;
        address tokenOut;
        uint24 fee;
        address recipient;
        uint256 amountIn;
        uint256 amountOutMinimum;
        uint160 sqrtPriceLimitX96;
    }

    /// Aerodrome's pools are numbered 0 and 1; a Uniswap pool's number is its fee tier.
    uint24 private constant VOLATILE = 0;
    uint24 private constant STABLE = 1;

    address private usdc;
    address private bitcoin;
    /// USDC base units for one bitcoin.
    uint256 private price;
    /// What a pool pays out after its own fee, in millionths. Zero means that it doesn't exist.
    mapping(uint24 => uint256) private payout;
    /// The trade, in USDC base units, that gets half of the price: a large trade moves a pool's price.
    /// Zero means that any amount trades at the same price.
    mapping(uint24 => uint256) private depth;

    constructor(address usdc_, address bitcoin_, uint256 price_) {
        usdc = usdc_;
        bitcoin = bitcoin_;
        price = price_;
        payout[VOLATILE] = 997_000;
        payout[3000] = 997_000;
        payout[500] = 999_500;
        Token(usdc).mint(10_000_000);
        Token(bitcoin).mint(200);
    }

    function setPrice(uint256 price_) external {
        price = price_;
    }

    function setPayout(uint24 pool, uint256 millionths) external {
        payout[pool] = millionths;
    }

    function setDepth(uint24 pool, uint256 usdcUnits) external {
        depth[pool] = usdcUnits;
    }

    /// Aerodrome answers zero for a missing pool.
    function getAmountsOut(uint256 amountIn, Route[] calldata routes)
        public
        view
        returns (uint256[] memory amounts)
    {
        require(routes.length == 1, "InvalidPath");
        Route calldata route = routes[0];
        amounts = new uint256[](2);
        amounts[0] = amountIn;
        amounts[1] = _output(route.from, route.to, route.stable ? STABLE : VOLATILE, amountIn);
    }

    function swapExactTokensForTokens(
        uint256 amountIn,
        uint256 amountOutMin,
        Route[] calldata routes,
        address to,
        uint256 deadline
    ) external returns (uint256[] memory amounts) {
        require(deadline >= block.timestamp, "Expired");
        amounts = getAmountsOut(amountIn, routes);
        if (amounts[1] == 0 || amounts[1] < amountOutMin) revert InsufficientOutputAmount();
        _trade(routes[0].from, routes[0].to, amountIn, amounts[1], to);
    }

    /// Uniswap's quoter reverts for a missing pool.
    function quoteExactInputSingle(QuoteParams calldata params)
        external
        view
        returns (uint256 amountOut, uint160, uint32, uint256 gasEstimate)
    {
        require(params.fee > STABLE && payout[params.fee] > 0);
        require(_isPair(params.tokenIn, params.tokenOut));
        return (_output(params.tokenIn, params.tokenOut, params.fee, params.amountIn), 0, 1, 90_000);
    }

    function exactInputSingle(SwapParams calldata params) external payable returns (uint256 out) {
        out = _output(params.tokenIn, params.tokenOut, params.fee, params.amountIn);
        require(out > 0 && out >= params.amountOutMinimum, "Too little received");
        _trade(params.tokenIn, params.tokenOut, params.amountIn, out, params.recipient);
    }

    function _isPair(address from, address to) private view returns (bool) {
        return (from == usdc && to == bitcoin) || (from == bitcoin && to == usdc);
    }

    function _output(address from, address to, uint24 pool, uint256 amountIn)
        private
        view
        returns (uint256)
    {
        if (!_isPair(from, to)) return 0;
        uint256 net = amountIn * payout[pool];
        if (depth[pool] > 0) {
            uint256 worth = from == usdc ? amountIn : (amountIn * price) / 1e8;
            net = (net * depth[pool]) / (depth[pool] + worth);
        }
        return from == usdc ? (net * 1e8) / price / 1e6 : (net * price) / 1e8 / 1e6;
    }

    function _trade(address from, address to, uint256 amountIn, uint256 out, address recipient)
        private
    {
        Token(from).transferFrom(msg.sender, address(this), amountIn);
        Token(to).transfer(recipient, out);
    }
}
