#include "logos/library/test_logos.h"
#include "logos/library/vector_to_image_converter.h"

namespace ostrel {
namespace {

struct Import : LogosTest {
    std::optional<ChosenLogo> chosen;
    ImagePickerManager::LogoAction Take() {
        return [this](const ChosenLogo& logo) { chosen = logo; };
    }
    void Pick(const std::string& path) {
        chosen.reset();
        import->SetupImagePickerManager(Take());
        machine.pickers.AnswerNext(path);
        import->RequestUploadImage(LogoUploadSource::FOLDERS);
        Settle();
    }
};

TEST_F(Import, EveryLayoutOfPngAndJpegArrives) {
    const std::vector<std::string> files = engine::ListFiles("engine/gfx/fixtures");
    ASSERT_GE(files.size(), 12u);
    for (const std::string& path : files) {
        Pick(path);
        ASSERT_TRUE(chosen) << path;
        EXPECT_EQ(chosen->path, path);
        EXPECT_EQ(chosen->texture->Pixels(), engine::DecodePicture(engine::ReadFileOrEmpty(path)));
        EXPECT_FALSE(chosen->IsFromVector() || chosen->IsFromLibrary());
    }
}

TEST_F(Import, AFileThatCannotBeUsedIsToldAndGoesNowhere) {
    const std::string jpeg = engine::EncodeJpeg({256, 256, {200, 16, 46, 255}}, 90), png = Png(64, 64);
    struct Case {
        std::string name, bytes, text;
    };
    for (const Case& c : {Case{"empty.png", "", "ERROR_LOGO_UNREADABLE"},
                          Case{"cut.png", png.substr(0, png.size() / 2), "ERROR_LOGO_UNREADABLE"},
                          Case{"huge.png", Png(30'000, 1), "ERROR_LOGO_UNREADABLE"},
                          Case{"cut.JPG", jpeg.substr(0, jpeg.size() - 40), "ERROR_JPEG_DECODE"},
                          Case{"empty.pdf", "", "ERROR_LOGO_UNREADABLE"},
                          Case{"crest.cdr", "drawing", "MODAL_VECTOR_NOTSUPPORTED_FILE_EXTENSION"},
                          Case{"crest.gif", png, "MODAL_VECTOR_NOTSUPPORTED_FILE_EXTENSION"}}) {
        texts.asked.clear();
        Pick(Put("own/" + c.name, c.bytes));
        EXPECT_FALSE(chosen) << c.name;
        EXPECT_TRUE(WasTold()) << c.name;
        EXPECT_TRUE(texts.Has(c.text)) << c.name;
    }
    import->mostBytes = std::ssize(png) - 1;
    Pick(Put("own/large.png", png));
    EXPECT_FALSE(chosen) << "no save with it could be sent";
}

TEST_F(Import, AFileWithOurMarkIsCopiedAndLeftAlone) {
    for (const auto& [name, arrives] : {std::pair("own/FromVector_crest.png", "crest.png"),
                                        std::pair("own/FromLibrary_crest.png", "crest_Copy_1.png"),
                                        std::pair("FromVector_own/crest.png", "FromVector_own/crest.png")}) {
        Pick(Put(name, Png()));
        ASSERT_TRUE(chosen) << name;
        EXPECT_EQ(chosen->path, Path(arrives));
        EXPECT_TRUE(engine::FileExists(Path(name)));
    }
}

TEST_F(Import, APdfIsConvertedAfterYesAndOtherVectorsBefore) {
    for (const auto& [extension, requestsBefore] : {std::pair("pdf", 0), std::pair("svg", 1)}) {
        const std::string path = Put(std::string("own/crest.") + extension, "drawing");
        const std::string address = engine::Format("/convert/{0}/150/0.001?trim=true&mask=true", extension);
        Pick(path);
        EXPECT_EQ(Requests(address), requestsBefore) << extension;
        Reply(false);
        EXPECT_FALSE(chosen);

        Pick(path);
        Reply(true);
        ASSERT_TRUE(chosen) << extension;
        EXPECT_EQ(chosen->path, Path("FromVector_crest.png"));
        EXPECT_EQ(engine::ReadFileOrEmpty(chosen->path), Png());
        EXPECT_TRUE(chosen->IsFromVector());
        EXPECT_EQ(chosen->VectorPath(), path);
        EXPECT_FALSE(dialogs->IsLoading());
    }
    for (const int status : {500, 200}) {
        failing["/convert"] = status;
        Pick(Path("own/crest.pdf"));
        Reply(true);
        EXPECT_TRUE(WasTold()) << status;
        EXPECT_FALSE(chosen);
    }
}

TEST_F(Import, ALogoOfTheLibraryNeedsItsPictureAndItsVector) {
    const auto logo = std::make_shared<LogoData>(Serve(42));
    for (const auto& [service, status] :
         {std::pair("/encoded/", 500), std::pair("/vector/", 500), std::pair("/vector/", 200)}) {
        failing = {{service, status}};
        import->ImportFromLogoLibrary(logo, Take());
        Settle();
        EXPECT_TRUE(WasTold()) << service << " " << status;
        EXPECT_FALSE(chosen);
    }
    failing.clear();
    import->ImportFromLogoLibrary(logo, Take());
    import->ResetImagePickerManager();
    EXPECT_FALSE(dialogs->IsLoading());
    Settle();
    EXPECT_FALSE(chosen) << "nobody waits for it any more";

    import->ImportFromLogoLibrary(logo, Take());
    Settle();
    ASSERT_TRUE(chosen);
    EXPECT_TRUE(chosen->IsFromLibrary() && !chosen->IsFromVector());
    EXPECT_EQ(engine::ReadFileOrEmpty(chosen->VectorPath()), VectorOf(42));
    EXPECT_EQ(chosen->SuggestedColors(VectorToImageConverter::GetColorsFromImageConverted).at(0).pantoneId, "02");
}

TEST_F(Import, AnAttachmentIsExportedOrItsCallerHearsOfTheFailure) {
    const std::string file = Put("own/notes.pdf", "notes");
    const auto exportTo = [&](const std::string& path) {
        std::string heard;
        machine.pickers.AnswerNext(Path("out"));
        import->RequestDownloadAttachmentFile([&](const std::string&) { heard += "done"; }, path,
                                              [&] { heard += "failed"; });
        Settle();
        return heard;
    };
    EXPECT_EQ(exportTo(file), "done");
    EXPECT_EQ(engine::ReadFileOrEmpty(Path("out/notes.pdf")), "notes");
    EXPECT_EQ(exportTo(Path("own/gone.pdf")), "failed");
    EXPECT_TRUE(WasTold());
}

TEST_F(Import, TheAddressOfTheConversionNamesTheType) {
    for (const auto& [service, address] :
         {std::pair("h/pdf/pdf", "h/ai/ai"), std::pair("h/PDF", "h/PDF"), std::pair("h/LogoElab", "h/LogoElab/ai")})
        EXPECT_EQ(VectorToImageConverter::Self()->AddressFor(service, "ai", "300"),
                  std::string(address) + "/300/0.001?trim=true&mask=true");
}

TEST_F(Import, SuggestedColoursAreThoseOfOurPalettes) {
    const std::string thread = ColorManager::Self()->GetColorListFromMadeiraPalette().front().pantoneId;
    ConvertedVectorInfoImage image;
    image.colorsOstrel = {{.color = "02"}, {.color = "unknown"}, {.color = "02"}};
    image.colorsPantone = {{.color = "123 C"}};
    image.colorsPantoneMadeira = {{.color = thread}};
    const auto describe = [](const std::vector<ColorData>& colors) {
        std::string text;
        for (const ColorData& color : colors)
            text += engine::Format("{0}:{1} ", int(color.colorPalette), color.pantoneId);
        return text;
    };
    EXPECT_EQ(describe(VectorToImageConverter::GetColorsFromImageConverted(image)), "0:02 0:02 1:123 C ");
    EXPECT_EQ(describe(VectorToImageConverter::GetAllPaletteOstrelColorsFromImageConverted(image)),
              "0:02 0:02 1:123 C 2:" + thread + " ");
}

}  // namespace
}  // namespace ostrel
