#include "demo/content/wardrobe/shapes.h"

#include <map>
#include <stdexcept>

namespace ostrel::wardrobe {
namespace {

using Regions = std::vector<Region>;
using Folds = std::vector<Fold>;
constexpr bool kBothSides = true;
constexpr Point kRibs{.14f, 0};

// ---- parts of shirts and jackets ------------------------------------------------------------------
const Regions kShortSleeves{
    {"sleeve", Dye::Main,
     "M 268 142 C 226 158 192 200 168 260 C 142 326 108 384 84 436 C 122 468 170 490 216 500 C 226 452 240 410 256 372 "
     "C 282 300 285 215 268 142 Z",
     kBothSides, Print::Sleeve},
    {"cuff", Dye::Second, "M 84 436 C 122 468 170 490 216 500 L 223 470 C 182 460 136 440 99 408 Z", kBothSides},
};
const Regions kLongSleeves{
    {"sleeve", Dye::Main,
     "M 268 142 C 226 160 198 210 186 290 C 168 410 146 560 118 760 C 112 806 106 850 102 884 C 128 898 160 904 190 "
     "902 C 206 810 226 700 240 590 C 248 520 254 440 256 372 C 282 300 285 215 268 142 Z",
     kBothSides, Print::Sleeve},
    {"cuff",
     Dye::Second,
     "M 107 842 C 105 858 103 872 102 884 C 128 898 160 904 190 902 L 198 862 C 166 862 134 856 107 842 Z",
     kBothSides,
     Print::No,
     {.14f, .02f}},
};
const Regions kTorso{
    {"body", Dye::Main,
     "M 415 88 L 585 88 C 630 108 680 122 732 142 C 715 215 718 300 744 372 C 736 460 726 550 730 650 C 736 770 750 "
     "850 752 922 C 670 944 590 950 500 950 C 410 950 330 944 248 922 C 250 850 264 770 270 650 C 274 550 264 460 256 "
     "372 C 282 300 285 215 268 142 C 320 122 370 108 415 88 Z",
     false, Print::Always},
    {"side", Dye::Second,
     "M 256 372 C 264 460 274 550 270 650 C 264 770 250 850 248 922 L 300 934 C 304 850 316 760 314 650 C 312 560 290 "
     "450 256 372 Z",
     kBothSides, Print::Panel},
};
const Regions kVestTorso{
    {"body", Dye::Main,
     "M 398 84 L 602 84 C 622 92 644 99 668 104 C 660 200 676 306 744 380 C 736 460 726 550 730 650 C 736 770 750 850 "
     "752 922 C 670 944 590 950 500 950 C 410 950 330 944 248 922 C 250 850 264 770 270 650 C 274 550 264 460 256 380 "
     "C 324 306 340 200 332 104 C 356 99 378 92 398 84 Z",
     false, Print::Always},
    {"side", Dye::Second,
     "M 256 380 C 264 460 274 550 270 650 C 264 770 250 850 248 922 L 308 936 C 314 850 322 760 320 650 C 318 560 300 "
     "440 272 362 Z",
     kBothSides, Print::Panel},
    {"cuff", Dye::Second, "M 332 104 C 340 200 324 306 256 380 L 258 404 C 346 326 362 206 353 98 Z", kBothSides},
};

// ---- necks: the opening with the inside of the collar behind it, then what is sewn around -----------
const Regions kCrewNeck{
    {"inner", Dye::Inside, "M 415 88 C 440 66 560 66 585 88 C 560 154 538 172 500 172 C 462 172 440 154 415 88 Z"},
    {"innerband", Dye::Second, "M 415 88 C 440 66 560 66 585 88 L 578 104 C 552 90 448 90 422 104 Z"},
    {"collar", Dye::Second,
     "M 415 88 C 440 154 462 172 500 172 C 538 172 560 154 585 88 L 604 95 C 580 174 546 192 500 192 C 454 192 420 174 "
     "396 95 Z"},
};
const Regions kVNeck{
    {"inner", Dye::Inside, "M 415 88 C 440 66 560 66 585 88 C 570 130 530 185 500 214 C 470 185 430 130 415 88 Z"},
    {"innerband", Dye::Second, "M 415 88 C 440 66 560 66 585 88 L 578 104 C 552 90 448 90 422 104 Z"},
    {"collar", Dye::Second,
     "M 415 88 C 430 130 470 185 500 214 C 530 185 570 130 585 88 L 605 95 C 590 145 545 205 500 244 C 455 205 410 145 "
     "395 95 Z"},
};
const Regions kScoopNeck{
    {"inner", Dye::Inside, "M 398 84 C 440 64 560 64 602 84 C 590 170 552 208 500 208 C 448 208 410 170 398 84 Z"},
    {"innerband", Dye::Second, "M 398 84 C 440 64 560 64 602 84 L 598 102 C 556 86 444 86 402 102 Z"},
    {"collar", Dye::Second,
     "M 398 84 C 410 170 448 208 500 208 C 552 208 590 170 602 84 L 622 91 C 608 186 562 228 500 228 C 438 228 392 186 "
     "378 91 Z"},
};
const Regions kPoloNeck{
    {"inner", Dye::Inside, "M 415 88 C 440 62 560 62 585 88 C 562 134 536 152 500 156 C 464 152 438 134 415 88 Z"},
    {"innerband", Dye::Second, "M 415 88 C 440 62 560 62 585 88 L 578 104 C 552 90 448 90 422 104 Z"},
    {"placket", Dye::Second, "M 484 150 L 516 150 L 516 330 L 484 330 Z"},
    {"collar", Dye::Second,
     "M 418 72 C 400 84 392 96 388 110 C 410 150 440 186 470 206 C 484 188 494 170 500 152 C 466 140 436 112 418 72 Z",
     kBothSides},
};
const Regions kBackNeck{
    {"collar", Dye::Second,
     "M 415 88 C 440 66 560 66 585 88 L 603 95 C 566 101 538 103 500 103 C 462 103 434 101 397 95 Z"},
};
const Regions kVestBackNeck{
    {"collar", Dye::Second,
     "M 398 84 C 440 64 560 64 602 84 L 622 91 C 580 106 540 110 500 110 C 460 110 420 106 378 91 Z"},
};
const Regions kPoloBackNeck{
    {"collar", Dye::Second,
     "M 418 72 C 450 58 550 58 582 72 C 600 84 608 98 612 112 C 570 130 536 136 500 136 C 464 136 430 130 388 112 C "
     "392 98 400 84 418 72 Z"},
};

// ---- jackets --------------------------------------------------------------------------------------
const Regions kHem{
    {"hem", Dye::Main,
     "M 248 922 C 330 944 410 950 500 950 C 590 950 670 944 752 922 L 750 884 C 670 906 590 912 500 912 C 410 912 330 "
     "906 250 884 Z",
     false, Print::No, kRibs},
};
const Regions kJacketFront{
    {"yoke", Dye::Second,
     "M 415 88 C 370 108 320 122 268 142 C 278 190 282 250 276 318 C 350 322 430 300 500 282 L 500 88 Z", kBothSides},
    {"collar", Dye::Second,
     "M 408 96 C 404 66 410 44 420 28 C 470 14 530 14 580 28 C 590 44 596 66 592 96 C 560 120 530 124 500 124 C 470 "
     "124 440 120 408 96 Z"},
    {"pocket", Dye::Third, "M 352 640 L 360 640 L 342 800 L 334 800 Z", kBothSides},
    {"zip", Dye::Third, "M 494 40 L 506 40 L 506 948 L 494 948 Z"},
};
const Regions kJacketBack{
    {"yoke", Dye::Second,
     "M 415 88 C 370 108 320 122 268 142 C 274 172 279 200 280 230 C 350 226 430 214 500 206 C 570 214 650 226 720 230 "
     "C 721 200 726 172 732 142 C 680 122 630 108 585 88 Z"},
    {"collar", Dye::Second,
     "M 408 96 C 404 66 410 44 420 28 C 470 14 530 14 580 28 C 590 44 596 66 592 96 C 560 108 530 112 500 112 C 470 "
     "112 440 108 408 96 Z"},
};

// ---- shorts, trousers, socks, bags ----------------------------------------------------------------
const Regions kShorts{
    {"leg", Dye::Main,
     "M 292 150 C 282 300 256 500 226 742 C 300 776 390 790 474 784 C 482 690 490 560 500 440 L 500 150 Z", kBothSides,
     Print::Always},
    {"side", Dye::Second, "M 292 150 C 282 300 256 500 226 742 L 282 763 C 306 560 326 340 338 150 Z", kBothSides,
     Print::Panel},
    {"hemband", Dye::Main, "M 226 742 C 300 776 390 790 474 784 L 476 762 C 392 768 304 754 229 720 Z", kBothSides},
    {"waist", Dye::Main,
     "M 288 92 C 350 102 430 106 500 106 C 570 106 650 102 712 92 L 710 150 C 640 162 570 166 500 166 C 430 166 360 "
     "162 290 150 Z"},
};
const Regions kTrousers{
    {"leg", Dye::Main,
     "M 322 110 C 312 240 304 420 306 620 C 306 740 312 860 318 950 C 350 962 390 964 424 958 C 440 800 470 520 500 "
     "330 L 500 110 Z",
     kBothSides, Print::Always},
    {"side", Dye::Second,
     "M 322 110 C 312 240 304 420 306 620 C 306 740 312 860 318 950 L 346 956 C 340 860 336 740 336 620 C 336 420 344 "
     "240 352 110 Z",
     kBothSides, Print::Panel},
    {"hemband", Dye::Main, "M 316 912 L 318 950 C 350 962 390 964 424 958 L 428 918 C 392 924 350 922 316 912 Z",
     kBothSides},
    {"waist", Dye::Main,
     "M 320 62 C 380 72 440 75 500 75 C 560 75 620 72 680 62 L 678 110 C 620 122 560 126 500 126 C 440 126 380 122 322 "
     "110 Z"},
};

Regions Sock(const std::string& side, Point at) {
    Regions sock{
        {"tube", Dye::Main,
         "M 330 90 C 390 100 450 100 500 90 C 508 250 500 420 486 560 C 482 620 486 660 480 710 C 470 780 420 800 370 "
         "830 C 310 866 250 900 190 896 C 140 890 130 840 170 806 C 230 764 300 730 330 660 C 346 600 342 520 338 430 "
         "C 330 300 326 200 330 90 Z",
         false, Print::Always},
        {"top", Dye::Second,
         "M 330 90 C 390 100 450 100 500 90 C 502 125 503 150 503 180 C 450 190 390 190 329 180 C 328 150 328 120 330 "
         "90 Z",
         false, Print::No, kRibs},
        {"toe", Dye::Second,
         "M 190 896 C 140 890 130 840 170 806 C 190 792 212 780 232 768 C 236 810 250 850 272 878 C 244 890 216 898 "
         "190 896 Z"},
        {"heel", Dye::Second,
         "M 480 710 C 470 780 420 800 380 824 C 378 770 410 700 484 640 C 484 664 484 688 480 710 Z"},
    };
    for (Region& region : sock) {
        region.name += side;
        region.origin = at;
        region.area = Moved(ParsePath(region.path), at);
    }
    return sock;
}

const std::string kBagBody =
    "M 270 250 C 280 130 380 110 500 110 C 620 110 720 130 730 250 C 745 430 755 640 745 820 C 742 890 700 912 500 912 "
    "C 300 912 258 890 255 820 C 245 640 255 430 270 250 Z";
const std::string kBagBase =
    "M 255 640 C 254 700 254 770 255 820 C 258 890 300 912 500 912 C 700 912 742 890 745 820 C 746 770 746 700 745 640 "
    "Z";
const Regions kBag{
    {"strap", Dye::Dark, "M 400 150 C 400 40 600 40 600 150 L 570 150 C 570 80 430 80 430 150 Z"},
    {"body", Dye::Main, kBagBody, false, Print::Always},
    {"side", Dye::Second, kBagBase},
    {"pocket", Dye::Second,
     "M 312 540 C 312 510 330 500 500 500 C 670 500 688 510 688 540 L 694 800 C 694 840 660 850 500 850 C 340 850 306 "
     "840 306 800 Z"},
    {"zip", Dye::Third,
     "M 300 300 C 310 180 390 160 500 160 C 610 160 690 180 700 300 L 690 300 C 682 194 606 171 500 171 C 394 171 318 "
     "194 310 300 Z"},
    {"pocketzip", Dye::Third, "M 336 548 C 400 540 600 540 664 548 L 664 556 C 600 548 400 548 336 556 Z"},
};
const Regions kBagBack{
    {"strap", Dye::Dark, "M 400 150 C 400 40 600 40 600 150 L 570 150 C 570 80 430 80 430 150 Z"},
    {"body", Dye::Main, kBagBody},
    {"side", Dye::Second, kBagBase},
    {"pad", Dye::Second,
     "M 330 250 C 334 200 400 190 500 190 C 600 190 666 200 670 250 L 680 780 C 680 820 640 830 500 830 C 360 830 320 "
     "820 320 780 Z"},
    {"harness", Dye::Dark,
     "M 392 176 C 420 168 446 168 466 174 C 452 300 414 440 398 560 C 392 640 352 740 318 800 L 284 786 C 310 720 330 "
     "640 334 560 C 340 420 366 280 392 176 Z",
     kBothSides},
};

// ---- folds ----------------------------------------------------------------------------------------
const Folds kTorsoFolds{
    {{262, 384}, {330, 352}, {420, 352}, 26, 1.0f},        {{264, 402}, {340, 410}, {440, 440}, 22, -.8f},
    {{268, 430}, {330, 500}, {372, 610}, 30, .9f},         {{268, 470}, {312, 560}, {330, 680}, 24, -.9f},
    {{300, 150}, {318, 240}, {300, 330}, 26, .55f},        {{392, 110}, {372, 190}, {352, 260}, 22, -.5f},
    {{276, 640}, {350, 690}, {452, 700}, 30, .75f},        {{272, 690}, {350, 740}, {430, 760}, 24, -.7f},
    {{332, 720}, {312, 830}, {318, 940}, 30, .9f},         {{392, 760}, {380, 850}, {392, 945}, 26, -.85f},
    {{446, 740}, {452, 850}, {440, 946}, 30, .7f},         {{512, 690}, {500, 820}, {512, 946}, 26, -.6f, false},
    {{470, 300}, {520, 380}, {500, 480}, 40, .35f, false},
};
const Folds kShortSleeveFolds{
    {{256, 170}, {214, 260}, {176, 350}, 24, .7f},
    {{262, 230}, {224, 330}, {196, 440}, 20, -.8f},
    {{250, 400}, {208, 420}, {150, 410}, 16, .8f},
    {{240, 430}, {200, 450}, {160, 448}, 13, -.8f},
};
const Folds kLongSleeveFolds{
    {{158, 434}, {203, 412}, {248, 442}, 15, 1.1f}, {{156, 466}, {201, 444}, {245, 474}, 15, -1.1f},
    {{152, 514}, {197, 492}, {240, 522}, 15, 1.0f}, {{149, 550}, {194, 528}, {236, 558}, 15, -1.0f},
    {{143, 624}, {188, 602}, {229, 632}, 15, .8f},  {{140, 664}, {185, 642}, {225, 672}, 15, -.8f},
    {{134, 734}, {179, 712}, {218, 742}, 15, 1.1f}, {{132, 766}, {177, 744}, {215, 774}, 15, -1.1f},
    {{128, 814}, {173, 792}, {210, 822}, 15, 1.1f}, {{126, 840}, {171, 818}, {207, 848}, 15, -1.0f},
};
const Folds kShortsFolds{
    {{330, 168}, {326, 215}, {333, 262}, 10, .8f},  {{362, 168}, {358, 215}, {365, 262}, 10, -.8f},
    {{396, 168}, {392, 215}, {399, 262}, 10, .8f},  {{430, 168}, {426, 215}, {433, 262}, 10, -.8f},
    {{466, 168}, {462, 215}, {469, 262}, 10, .8f},  {{494, 430}, {440, 440}, {372, 500}, 22, 1},
    {{494, 404}, {430, 400}, {350, 430}, 20, -.8f}, {{400, 470}, {360, 620}, {330, 790}, 34, 1},
    {{452, 540}, {424, 660}, {412, 800}, 28, -.9f}, {{300, 420}, {268, 580}, {246, 770}, 28, -.8f},
    {{330, 500}, {300, 640}, {280, 780}, 22, .6f},
};
const Folds kTrouserFolds{
    {{345, 126}, {342, 168}, {346, 214}, 10, .8f},  {{372, 126}, {369, 168}, {373, 214}, 10, -.8f},
    {{402, 126}, {399, 168}, {403, 214}, 10, .8f},  {{432, 126}, {429, 168}, {433, 214}, 10, -.8f},
    {{466, 126}, {463, 168}, {467, 214}, 10, .8f},  {{494, 330}, {440, 340}, {372, 400}, 22, 1},
    {{494, 304}, {430, 300}, {350, 330}, 20, -.8f}, {{318, 570}, {368, 550}, {436, 576}, 16, 1},
    {{318, 604}, {368, 584}, {435, 610}, 16, -1},   {{318, 650}, {368, 630}, {433, 656}, 16, .8f},
    {{318, 700}, {368, 680}, {431, 706}, 16, -.8f}, {{318, 850}, {368, 830}, {427, 856}, 16, .9f},
    {{318, 878}, {368, 858}, {426, 884}, 16, -.9f}, {{400, 300}, {372, 420}, {366, 540}, 26, .8f},
};
const Folds kSockFolds{
    {{610, 608}, {675, 568}, {747, 574}, 15, 1, false},   {{610, 638}, {675, 598}, {747, 604}, 15, -1, false},
    {{610, 672}, {675, 632}, {747, 638}, 15, .8f, false}, {{665, 178}, {675, 328}, {669, 508}, 30, .5f, false},
    {{425, 662}, {490, 622}, {562, 628}, 15, 1, false},   {{425, 692}, {490, 652}, {562, 658}, 15, -1, false},
    {{425, 726}, {490, 686}, {562, 692}, 15, .8f, false}, {{480, 232}, {490, 382}, {484, 562}, 30, .5f, false},
};
const Folds kBagFolds{
    {{290, 420}, {330, 470}, {400, 486}, 26, .7f},
    {{300, 880}, {330, 800}, {320, 700}, 26, -.6f},
    {{380, 330}, {500, 350}, {620, 326}, 30, .6f, false},
};

// ---- volumes, hems, places ------------------------------------------------------------------------
const std::vector<Volume> kSleeved{{"*", 118}, {"sleeveL cuffL", 44, .38f}, {"sleeveR cuffR", 44, .38f}};
const std::vector<Volume> kLegs{
    {"*", 118}, {"legL sideL hembandL", 62, .55f}, {"legR sideR hembandR", 62, .55f}, {"waist", 30, .5f}};
const std::vector<Volume> kPair{{"tubeB", 118}, {"tubeA", 118, 1, 8}};
const std::vector<Volume> kWhole{{"*", 118}};

const Path kShirtHem = ParsePath("M 249 900 C 330 922 410 928 500 928 C 590 928 670 922 751 900");

const Places kChest{.mark = {380, 294, .95f}, .crest = {626, 296, .86f}, .sponsor = {500, 470, 58}};
const Places kVestChest{
    .mark = {402, 284, .85f}, .crest = {598, 286, .74f}, .sponsor = {500, 420, 56}, .number = {500, 660, 210}};
const Places kSpine{.name = {500, 252, 62}, .number = {500, 562, 320}};
const Places kJacketChest{.mark = {372, 246, .85f}, .crest = {624, 356, .8f}};
const Places kJacketSpine{.name = {500, 330, 62}};
const Places kLegPlaces{.mark = {400, 690, .8f}, .crest = {604, 690, .62f}};
const Places kTrouserPlaces{.mark = {392, 250, .6f}, .crest = {612, 252, .46f}};

const Fit kShort{1, .85f, {0, 50}}, kLong{1, 1, {0, 58}};

template <class T>
std::vector<T> Join(std::initializer_list<std::vector<T>> lists) {
    std::vector<T> all;
    for (const auto& list : lists) all.insert(all.end(), list.begin(), list.end());
    return all;
}

std::vector<Shape> Table() {
    const Folds shirt = Join({kTorsoFolds, kShortSleeveFolds}), sleeved = Join({kTorsoFolds, kLongSleeveFolds});
    return {
        {"crew", Join({kShortSleeves, kTorso, kCrewNeck}), shirt, kSleeved, kShirtHem, kChest},
        {"v", Join({kShortSleeves, kTorso, kVNeck}), shirt, kSleeved, kShirtHem, kChest},
        {"polo", Join({kShortSleeves, kTorso, kPoloNeck}), shirt, kSleeved, kShirtHem, kChest},
        {"long", Join({kLongSleeves, kTorso, kCrewNeck}), sleeved, kSleeved, kShirtHem, kChest},
        {"vest", Join({kVestTorso, kScoopNeck}), kTorsoFolds, kWhole, kShirtHem, kVestChest},
        {"jacket", Join({kLongSleeves, kTorso, kHem, kJacketFront}), sleeved, kSleeved, {}, kJacketChest},
        {"shorts", kShorts, kShortsFolds, kLegs, {}, kLegPlaces, 1.25f, kShort},
        {"longshorts", kShorts, kShortsFolds, kLegs, {}, kLegPlaces, 1.25f, kLong},
        {"trousers", kTrousers, kTrouserFolds, kLegs, {}, kTrouserPlaces},
        {"socks",
         Join({Sock("B", {265, -32}), Sock("A", {80, 22})}),
         kSockFolds,
         kPair,
         {},
         {.mark = {497, 330, .7f}},
         1.1f},
        {"bag", kBag, kBagFolds, kWhole, {}, {.mark = {500, 690, 1.5f}, .crest = {500, 380, 1.1f}}, .45f},

        {"crew-back", Join({kShortSleeves, kTorso, kBackNeck}), shirt, kSleeved, kShirtHem, kSpine},
        {"v-back", Join({kShortSleeves, kTorso, kBackNeck}), shirt, kSleeved, kShirtHem, kSpine},
        {"polo-back", Join({kShortSleeves, kTorso, kPoloBackNeck}), shirt, kSleeved, kShirtHem, kSpine},
        {"long-back", Join({kLongSleeves, kTorso, kBackNeck}), sleeved, kSleeved, kShirtHem, kSpine},
        {"vest-back", Join({kVestTorso, kVestBackNeck}), kTorsoFolds, kWhole, kShirtHem, kSpine},
        {"jacket-back", Join({kLongSleeves, kTorso, kHem, kJacketBack}), sleeved, kSleeved, {}, kJacketSpine},
        {"shorts-back", kShorts, kShortsFolds, kLegs, {}, {}, 1.25f, kShort},
        {"longshorts-back", kShorts, kShortsFolds, kLegs, {}, {}, 1.25f, kLong},
        {"trousers-back", kTrousers, kTrouserFolds, kLegs, {}, {}},
        {"socks-back", Join({Sock("B", {265, -32}), Sock("A", {80, 22})}), kSockFolds, kPair, {}, {}, 1.1f},
        {"bag-back", kBagBack, kBagFolds, kWhole, {}, {}, .45f},
    };
}

Regions Expanded(const Regions& regions) {
    Regions all;
    for (const Region& region : regions) {
        Region& left = all.emplace_back(region);
        if (left.area.empty()) left.area = ParsePath(region.path);
        if (!region.mirrored) continue;
        Region right = left;
        left.name += "L";
        right.name += "R";
        right.ribs.x = -left.ribs.x;
        right.area = Mirrored(left.area);
        all.push_back(right);
    }
    return all;
}

void Apply(const Fit& fit, Shape& shape) {
    auto move = [&](Point& p) { p = Point{500 + (p.x - 500) * fit.across, 500 + (p.y - 500) * fit.down} + fit.move; };
    for (Region& region : shape.regions)
        for (Line& line : region.area)
            for (Point& p : line) move(p);
    for (Line& line : shape.hems)
        for (Point& p : line) move(p);
    for (Fold& fold : shape.folds)
        for (Point* p : {&fold.from, &fold.over, &fold.to}) move(*p);
    for (Place* place :
         {&shape.places.mark, &shape.places.crest, &shape.places.sponsor, &shape.places.name, &shape.places.number}) {
        Point p{place->x, place->y};
        move(p);
        place->x = p.x, place->y = p.y;
    }
}

const std::map<std::string, Shape>& Shapes() {
    static const std::map<std::string, Shape> shapes = [] {
        std::map<std::string, Shape> all;
        for (Shape& shape : Table()) {
            shape.regions = Expanded(shape.regions);
            Apply(shape.fit, shape);
            all.emplace(shape.name, shape);
        }
        return all;
    }();
    return shapes;
}

}  // namespace

const Shape& FindShape(const std::string& name) {
    auto found = Shapes().find(name);
    if (found == Shapes().end()) throw std::runtime_error("there is no shape " + name);
    return found->second;
}

}  // namespace ostrel::wardrobe
