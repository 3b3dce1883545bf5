#pragma once

// The canvases of the main scene, from back to front. Dialogs lie above them all.
namespace ostrel::layers {

constexpr int kStart = 0;
constexpr int kUser = 10;  // the user's button
constexpr int kKitBuilder = 20;
constexpr int kConfigurator2D = 30;
constexpr int kConfigurator = 40;
constexpr int kSideMenu = 50;
constexpr int kUserPanel = 54;
constexpr int kInbox = 57;
constexpr int kReview = 60;  // custom flow and club shop
constexpr int kPatchEditor = 70;
constexpr int kBrochure = 75;
constexpr int kLogoBrowser = 80;
constexpr int kFilm = 100;  // while it is recorded

}  // namespace ostrel::layers
