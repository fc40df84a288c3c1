#pragma once

struct ProductInfoNewV2;

// Offers to share the product with one of its pictures, over the screen that is on top.
void shareProduct(const ProductInfoNewV2 &product, int pictureIndex);
