/*
 * Supplies the example's fixed list of goods and draws their pictures from recipes, so that no
 * image files are loaded here.
 */
#include "app/example/goods.h"

#include "artwork/artwork.h"

graphics::Image Goods::picture() const
{
    // The kind becomes part of the artwork's name: "tea" asks for "goods-tea", so a new kind needs
    // artwork of that name.
    const artwork::Recipe recipe { "box $p>$q ; use goods-" + kind + " 6,6,88,88" };
    // Recipe and colours are captured as copies, so the drawing doesn't depend on this object
    // still being there.
    return graphics::Image::drawn(recipe.size, [recipe, family = colors](QPainter &painter, QSizeF size) {
        artwork::paint(painter, recipe, size, { family });
    });
}

const QList<Goods> &allGoods()
{
    // Built at the first call and kept until the program ends, so references to its entries stay
    // good.
    static const QList<Goods> goods {
        { "headphones", "coral", "声临 H7 头戴式无线蓝牙耳机 主动降噪 40 小时续航", 299 },
        { "dress", "sky", "波点收腰连衣裙 夏季新款", 168 },
        { "kettle", "mint", "恒温电热水壶 1.7L 食品级不锈钢内胆", 129 },
        { "handbag", "violet", "头层牛皮手提包 斜挎两用", 329 },
        { "lamp", "amber", "护眼台灯 三档色温 无频闪", 89 },
        { "sneaker", "coral", "轻便缓震跑步鞋 透气网面", 269 },
        { "watch", "violet", "轻动智能手表 心率睡眠监测", 129 },
        { "tea", "mint", "明前龙井 250g 罐装", 158 },
        { "camera", "sky", "微单相机 2400 万像素 含标准变焦镜头", 3699 },
        { "bear", "amber", "毛绒小熊 40cm 可机洗", 59 },
        { "pot", "coral", "珐琅铸铁锅 24cm 炖煮两用", 399 },
        { "suitcase", "sky", "20 英寸登机箱 静音万向轮", 349 },
        { "speaker", "mint", "便携蓝牙音箱 防水", 119 },
        { "backpack", "amber", "通勤双肩包 可放 15 英寸电脑", 149 },
    };
    return goods;
}
