#pragma once
#include "engine/core/records/named_enum.h"

// Enumerations that all subsystems share. Saves and messages hold their numbers.
namespace ostrel::Enums {

NAMED_ENUM(NetworkModeEnum, OFFLINE = 0, ONLINE = 1, OFFLINE_VERSION_TOO_OLD = 2)
NAMED_ENUM(AppMode, NONE = 0, CUSTOM = 1, UNIFORMS = 2)

NAMED_ENUM(CloudSyncStatus, Disabled = 0, Synced = 1, EditedLocally = 2, Locked = 3)
NAMED_ENUM(CloudSaveType, TEAM = 0, CUSTOMBUNDLE = 1, KIT = 2)

NAMED_ENUM(PatchTypeEnum, NONE = -1, logo = 0, text = 1, numbers = 2, initials = 3)
NAMED_ENUM(PatchTextTypeEnum, None = 0, Name = 1, Numbers = 2, Initials = 3)
NAMED_ENUM(PatchAlignment, NONE = 0, LEFT = 1, CENTER = 2, RIGHT = 3)
NAMED_ENUM(PatchColorPalette, OstrelColor = 0, PantoneC = 1, Madeira = 2, UseVectorFileColors = 3)
// NONE; supply through the laboratory; club shop through the laboratory, a direct or an indirect hub shop; supply for
// the brand's own shop.
NAMED_ENUM(CSPatchWorkflow, NONE = 0, FORNITURA = 1, CSLAB = 2, CSDIRETTO = 3, CSINDIRETTO = 4,
           FORNITURAOSTRELSTORE = 5)
// Heat transfer, screen print, embroidery.
NAMED_ENUM(PatchApplicationTypeEnum, None = 0, StampaACaldo = 1, Serigrafia = 2, Ricamo = 3)
NAMED_ENUM(PatchProcessingTypeEnum, None = 0, Transfer = 1, Number = 2, Initial = 3, Name = 4, PatchHD = 5,
           Silicone = 6, LogoMono = 10, LogoMulti = 11, RicamoPatch = 20, RicamoOther = 21)
NAMED_ENUM(PatchSize, None = 0, TagliaUnica = 1, JuniorAndSenior = 2)
NAMED_ENUM(PatchDimension, None = 0, Small = 1, Medium = 2, Large = 3, N20_100 = 11, N100OrMore = 12,
           LogoUnicoFronte = 13)
NAMED_ENUM(PatchOptional, Unknown = 0, Yes = 1, No = 2)

NAMED_ENUM(AreaColoreCategory, NONE = 0, MAIN = 10, DETAILS = 20, INSERTS = 30, ANY = 999)
NAMED_ENUM(TemplateCategory, NONE = 0, FOOTBALL = 10, BASKET = 11, VOLLEY = 12, RUGBY = 13, FOOTBALL_RUGBY = 40,
           BASKET_VOLLEY = 50, SINGLESPORT = 99, MULTISPORT = 100, SOLID = 999)
NAMED_ENUM(ABTextureType, UNKNOWN = 0, TEMPLATE = 1, SEAMS = 10, STITCHING = 20)

NAMED_ENUM(SubkitCategory, NONE = 0, KIT = 1, KIT_TOPUP = 2, MERCHANDISE = 3, OTHER = 4)
NAMED_ENUM(Currency, NONE = 0, EUR = 1, GBP = 2, USD = 3, AUD = 4, RON = 5, CHF = 6, UNKNOWN = 999)

// Why a saved custom no longer matches the product data.
NAMED_ENUM(CustomOutdatedType, UNKNOWN = 0, ORGINAL_META_NOT_AVAILABLE = 1, MESH_HASH_CHANGED = 10,
           ILLUSTRATOR_HASH_CHANGED = 11, METADATA_HASH_CHANGED = 12, VERSIONING_DATA_NOT_AVAILABLE = 13,
           CARTAMODELLO_SIZE_CHANGED = 14, SCREENSHOT_TYPE_CHANGED = 20, PRODUCT_MAX_LOGOS_NOT_COMPLIANT = 21,
           PRODUCT_NOT_AVAILABLE = 110, AREACOLORE_NOLONGER_AVAILABLE = 120, AREACOLORE_MISSING = 121,
           AREACOLORE_TEXTILE_CHANGED = 122, AREACOLORE_NOLONGER_CONFIGURABLE = 123,
           AREACOLORE_COLOR_NOLONGER_AVAILABLE = 131, TEMPLATE_NOLONGER_AVAILABLE = 140,
           TEMPLATE_NUMBEROFCOLORS_CHANGED = 141, TEMPLATE_COLOR_NOLONGER_AVAILABLE = 142,
           TEMPLATE_TEXTURE_HASH_CHANGED = 143, HERO_NOLONGER_AVAILABLE = 160, HERO_MISSING = 161,
           HERO_POSITION_CHANGED = 162, HERO_COLOR_NOLONGER_AVAILABLE = 165, HERO_EXCLUSIVE_GROUP_INCORRECT = 166,
           HERO_SHARECOLORS_GROUP_INCORRECT = 167, AREAPATCH_NOLONGER_AVAILABLE = 170,
           AREAPATCH_PATCHTYPE_CHANGED = 171, AREAPATCH_MAXPATCHES_NOT_COMPLIANT = 172,
           AREAPATCH_POSITION_CHANGED = 173, AREAPATCH_ALIGNMENT_CHANGED = 174, AREAPATCH_SIZE_CHANGED = 175,
           PATCHLOGO_NEED_RESIZE = 181, FONT_NOLONGER_AVAILABLE = 200, FONT_OUTLINE_NOLONGER_AVAILABLE = 201,
           FONT_COLOR_NOLONGER_AVAILABLE = 202, FONT_OUTLINECOLOR_NOLONGER_AVAILABLE = 203)

PatchTypeEnum PatchTextToType(PatchTextTypeEnum kind);

}  // namespace ostrel::Enums
