#pragma once

namespace engine::shaders {

extern const char* const kClothVertex;
extern const char* const kClothFragment;
extern const char* const kShadowVertex;
extern const char* const kShadowFragment;
extern const char* const kGroundVertex;
extern const char* const kGroundFragment;
extern const char* const kPictureVertex;
extern const char* const kPictureFragment;

}  // namespace engine::shaders
