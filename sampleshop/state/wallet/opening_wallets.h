#pragma once

namespace sampleshop {

class World;

void addWallets(World &world); // The coupons, gift cards and yuanbao of "data/wallets.json".

}
