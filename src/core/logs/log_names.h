#pragma once

// The numbers by which the log server knows pages and events. Keep both lists in the order of their numbers.
// A number that comes from the server or a template is cast: LogEvent(number).

enum class LogPage {
    None = 0,
    Unlisted = 1000,
    Home = 1002,
    Product = 1010,
    ParcelStrip = 1035,
    Topic = 1036,
    Seckill = 1037,
    SearchResults = 1038,
    GuessYouLike = 1049,
    Cart = 1069,
    PushMessage = 1076,
    CategoryProducts = 1083,
    Pavilion = 1201,
    RecommendationPopUp = 1301,
    FreePage = 1401,
    FlashPrice = 1404,
    TabBar = 1506,
    MixChannel = 1600,
};

enum class LogEvent {
    Blank = -1, // Leaves the field empty.
    None = 0,
    HomeBulletin = 4001,
    Search = 4002,
    Seckill = 4003,
    SeckillProduct = 4004,
    Barcode = 4006,
    TypeBarcode = 4007,
    CancelScanning = 4008,
    MyWishes = 4009,
    TrackParcel = 4010,
    ChangeSorting = 4016,
    ProductInList = 4021,
    LargePicture = 4022,
    Reviews = 4028,
    AddToCart = 4031,
    AddToWishes = 4032,
    SelectTab = 5123,
};
