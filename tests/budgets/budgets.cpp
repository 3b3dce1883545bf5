// ostrel-budgets CONTENT: measures what has to be quick, and prints each figure beside its limit. The best of many
// tries counts, so that other work on the machine matters little. Ends with 1 when a limit is missed, and with 2 when
// something cannot be measured.
#include "tests/budgets/budgets.h"

#include <signal.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/files/bundle.h"
#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/text/numbers.h"
#include "engine/core/world.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/gfx/stage/patch_layer.h"
#include "engine/gfx/stage/scene_view.h"
#include "engine/platform/process.h"

static bool isWithinAll = true;

void GiveUp(const std::string& why) {
    std::fflush(stdout);
    std::fprintf(stderr, "ostrel-budgets gives up: %s\n", why.c_str());
    std::_Exit(2);
}

// Measurements wait for lists, pictures and answers, and one that never comes must not hold up CI for ever.
static void AwaitNextFigure() {
    std::fflush(stdout);
    signal(SIGALRM, [](int) {
        constexpr std::string_view why = "ostrel-budgets gives up: the next figure has not come for 3 minutes\n";
        (void)!write(STDERR_FILENO, why.data(), why.size());
        _exit(2);
    });
    alarm(180);
}

void Report(const char* what, double milliseconds, double limit) {
    std::printf("%-44s %7.1f ms   (limit %g)%s\n", what, milliseconds, limit,
                milliseconds > limit ? "   TOO SLOW" : "");
    isWithinAll = isWithinAll && milliseconds <= limit;
    AwaitNextFigure();
}

void ReportMemory(const char* what, double megabytes, double limit) {
    std::printf("%-44s %7.1f MB   (limit %g)%s\n", what, megabytes, limit, megabytes > limit ? "   TOO MUCH" : "");
    isWithinAll = isWithinAll && megabytes <= limit;
}

namespace engine {
namespace {

// Of a process, in megabytes; the software renderer keeps its textures there too.
double MemoryOf(const std::string& process) {
    std::ifstream file("/proc/" + process + "/statm");
    double all = 0, resident = 0;
    file >> all >> resident;
    return resident * 4096 / (1 << 20);
}

std::string FindProcess(const std::string& argument) {
    for (const auto& entry : std::filesystem::directory_iterator("/proc")) {
        std::ifstream file(entry.path() / "cmdline");
        std::string words;
        std::getline(file, words);  // empty where the process has just ended
        if (words.find(argument) != std::string::npos) return entry.path().filename();
    }
    return {};
}

std::optional<Bundle> FindBundle(const std::string& content, const std::string& name) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content))
        if (entry.path().filename() == name + ".bundle") return Bundle::OpenFile(entry.path());
    return std::nullopt;
}

std::vector<PatchItem> CrestAndNumber() {
    PatchItem logo{MakeShared<Texture>(Picture(256, 256, {255, 255, 255, 255}))}, number = logo;
    logo.Place({0.3f, 0.65f}, {0.05f, 0.05f});
    number.Place({0.7f, 0.6f}, {0.12f, 0.15f});
    return {logo, number};
}

// A product in one colour with everything that the configurator puts on it.
bool AddProduct(Object& stage, const std::string& content, const std::string& name, const Colour& colour,
                PatchLayer& patches) {
    const auto bundle = FindBundle(content, name);
    if (!bundle) return false;
    const auto texture = [&](std::string_view ending) -> Shared<Texture> {
        for (const BundleAsset& asset : bundle->Assets()) {
            if (!asset.name.ends_with(ending)) continue;
            if (auto picture = DecodePicture(bundle->Read(asset.name).value_or("")))
                return MakeShared<Texture>(std::move(*picture), TextureOptions{.mipmaps = true, .isData = true});
        }
        return {};
    };
    const Shared<Material> outside = MakeShared<Material>(Shader::Cloth),
                           inside = MakeShared<Material>(Shader::ClothInside);
    for (const Shared<Material>& material : {outside, inside}) material->SetColour("_AreaColor", colour);
    outside->SetTexture("_NormalMap", texture("_SEAMS.png"));
    outside->SetTexture("_TemplateMask_0", texture("_RGBA.png"));
    outside->SetColour("_TemplateColor_0", kWhite);
    patches.Draw(CrestAndNumber());
    outside->SetTexture("_Loghi", patches.Colours());
    outside->SetVector("_LoghiPlace", patches.Place());
    for (const BundleAsset& asset : bundle->Assets()) {
        if (asset.kind != "model") continue;
        const Shared<Model> model = ReadGlb(bundle->Read(asset.name).value_or(""));
        if (!model) return false;
        const Object* product = AddModel(stage, name, *model);
        for (int i = 0; i < product->ChildCount(); ++i)
            product->Child(i)->Get<MeshRenderer>()->SetMaterials({outside, inside});
        return true;
    }
    return false;
}

// Three products on the stage, full screen.
bool MeasureStage(const std::string& content) {
    World world;
    std::vector<std::unique_ptr<PatchLayer>> patches;
    for (const auto& [name, edge] : {std::pair("aurora", 4096), std::pair("onda", 2048), std::pair("sfera", 1024)}) {
        patches.push_back(std::make_unique<PatchLayer>(edge, 4, PatchLayer::Extent::Items));
        if (!AddProduct(world.Root(), content, name, {0.78f, 0.06f, 0.18f, 1}, *patches.back())) return false;
    }
    SceneView view(world.Root());
    view.camera.position = {0, 0.85f, 4};
    RenderTarget target(1920, 1080);
    const auto draw = [&](StageQuality quality) {
        view.Draw(target, quality);
        target.ReadBack(0, 0, 1, 1);  // waits for the device
    };
    const auto turn = [&] {
        view.camera.RotateAround({0, 0.8f, 0}, {0, 1, 0}, 2);
        draw(StageQuality::Moving);
    };
    for (StageQuality quality : {StageQuality::Moving, StageQuality::Full}) draw(quality);
    Report("three products, moving", BestOf(60, turn), 20);
    // The full picture follows a light one of the same pose, and takes over its shadows.
    Report("three products, at rest", BestOf(30, [&] { draw(StageQuality::Full); }), 33);
    std::vector<PatchItem> items = CrestAndNumber();
    PatchItem& area = items.emplace_back(MakeShared<Texture>(Picture(1, 1, {255, 255, 255, 255})));  // the selected one
    area.Place({0.4f, 0.58f}, {0.26f, 0.1f});
    area.colour = area.fillColour = area.borderColour = {0.13f, 0.33f, 0.93f, 0.1f};
    area.borderThickness = 0.002f;
    items.push_back({MakeShared<Texture>(Picture(1200, 500, {255, 255, 255, 255}), TextureOptions{.mipmaps = true})});
    float place = 0.38f;
    const auto slide = [&] {
        items.back().Place({place += 0.0005f, 0.58f}, {0.2f, 0.08f});
        patches.front()->Draw(items);
        turn();
    };
    Report("three products, a logo follows its slider", BestOf(60, slide), 33);
    return true;
}

// From the start of the process to a picture of each scene, without network.
void MeasureStart() {
    const TemporaryFolder folder;
    const std::string log = folder.Path() + "/log.txt";
    double loading = 1e9, main = 1e9, memoryOfMainScene = 0;
    for (int i = 0; i < 5; ++i) {
        (void)DeleteFile(log);
        const Process program({"env", "SDL_VIDEODRIVER=offscreen", "build/release/ostrel", "--data", folder.Path()});
        const auto shown = [&](const std::string& scene) {
            const std::string mark = scene + " is shown ";
            while (!program.IsDone()) {
                const std::string text = ReadFileOrEmpty(log);
                if (const size_t at = text.find(mark);
                    at != std::string::npos && text.find('\n', at) != std::string::npos)
                    return 1000 * ParseDouble(text.substr(at + mark.size(), 4)).value_or(1e6);
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
            }
            GiveUp("the program did not show " + scene + ": " + program.Result().problem);
        };
        loading = std::min(loading, shown("Loader"));
        main = std::min(main, shown("Main"));
        memoryOfMainScene = MemoryOf(FindProcess(folder.Path()));
    }
    Report("start to the loading scene", loading, 350);
    Report("start to the main scene", main, 1100);
    ReportMemory("main scene", memoryOfMainScene, 170);
}

}  // namespace
}  // namespace engine

int main(int count, char** words) {
    AwaitNextFigure();
    engine::MeasureStart();
    const auto device = engine::Device::CreateOffscreen();
    if (count != 2 || !device || !engine::MeasureStage(words[1])) {
        std::fprintf(stderr, "usage: ostrel-budgets CONTENT (tools/content prints it)\n");
        return 2;
    }
    MeasureInterface();
    MeasureSaves();
    MeasureDuplicates();
    MeasureSynchronisation();
    MeasureSideMenu();
    MeasureCustomFlow();
    MeasureLogoLibrary();
    MeasureConfigurator2D();
    MeasureKitBuilder();
    MeasureTables();
    return isWithinAll ? 0 : 1;
}
