#include "foundation/configuration/app_config.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"

namespace ostrel {

using engine::EqualIgnoringCase;

namespace {
std::unique_ptr<AppConfig>& Stored() {
    static std::unique_ptr<AppConfig> config;
    return config;
}
}  // namespace

AppConfig& AppConfig::Self() {
    if (Stored()) return *Stored();
    AppConfig& config = *(Stored() = std::make_unique<AppConfig>());
    std::string error;
    const auto file = engine::ReadFile(engine::ShippedPath("tables/ApplicationConfig.json"));
    if (!file || !engine::json::Overwrite(config, file.bytes, &error))
        engine::LogError("The application's configuration cannot be read: " + file.message + error);
    if (config.SupportedExtensionsInfo.empty()) config.SupportedExtensionsInfo = config.AllExtensionsInfo;
    return config;
}

void AppConfig::Reset() {
    Stored().reset();
}

void AppConfig::SetWebviewAnalyticsLink(std::string link) {
    webviewAnalyticsLink = std::move(link);
    OnWebviewAnalyticsLinkChange.Raise(webviewAnalyticsLink);
}

const std::string& AppConfig::GetPlatformSpecificExtension(const FileExtensionInfo& entry, Platform platform) {
    const std::string* name = &entry.extensionName;
    switch (platform) {
        case Platform::WIN_EDITOR:
        case Platform::WIN:
            name = &entry.windowsExtensionName;
            break;
        case Platform::OSX:
            name = &entry.macOSExtensionName;
            break;
        case Platform::ANDROID:
            name = &entry.androidExtensionName;
            break;
        case Platform::IOS:
            name = &entry.iosExtensionName;
            break;
    }
    return name->empty() ? entry.extensionName : *name;
}

std::vector<std::string> AppConfig::GetAvailableExtensions(bool availableForClubshop, bool availableForCustomFlow,
                                                           bool onlyVectorType, bool onlyConvertableVector,
                                                           bool availableInConfigurator) const {
    std::vector<std::string> names;
    for (const FileExtensionInfo& entry : SupportedExtensionsInfo) {
        if (availableForClubshop && !entry.canBeUsedInClubshop) continue;
        if (availableForCustomFlow && !entry.canBeUsedInCustomFlow) continue;
        if (availableInConfigurator && !entry.canBeUsedInConfigurator) continue;
        if (onlyVectorType && !entry.isVectorType) continue;
        if (onlyConvertableVector && entry.isVectorType && !entry.canBeConvertedToPNGOnServer) continue;
        names.push_back(GetPlatformSpecificExtension(entry, kPlatform));
    }
    return names;
}

std::vector<std::string> AppConfig::GetPlatformSpecificExtensions(const std::vector<std::string>& genericNames) const {
    std::vector<std::string> names;
    for (const std::string& generic : genericNames)
        for (const FileExtensionInfo& entry : SupportedExtensionsInfo) {
            const std::string& name = GetPlatformSpecificExtension(entry, kPlatform);
            const bool isKnown = std::find(names.begin(), names.end(), name) != names.end();
            if (EqualIgnoringCase(entry.extensionName, generic) && !isKnown) names.push_back(name);
        }
    if (names.empty()) engine::Log("La lista di estensioni specifiche per piattaforma è vuota");
    return names;
}

bool AppConfig::IsMatchingExtension(const FileExtensionInfo& entry, const std::string& extension) {
    for (const std::string* name : {&entry.extensionName, &entry.iosExtensionName, &entry.androidExtensionName,
                                    &entry.macOSExtensionName, &entry.windowsExtensionName})
        if (EqualIgnoringCase(*name, extension)) return true;
    return false;
}

std::string AppConfig::GetBaseExtension(const std::string& platformExtension) const {
    if (engine::IsBlank(platformExtension)) return {};
    for (const FileExtensionInfo& entry : SupportedExtensionsInfo)
        if (IsMatchingExtension(entry, platformExtension)) return entry.extensionName;
    return {};
}

void AppConfig::OverrideAvailableExtensions(const std::vector<std::string>& allowedNames) {
    SupportedExtensionsInfo = AllExtensionsInfo;
    if (allowedNames.empty()) return engine::LogWarning("La lista di estensioni da mantenere è nulla o vuota.");
    std::erase_if(SupportedExtensionsInfo, [&](const FileExtensionInfo& entry) {
        return std::none_of(allowedNames.begin(), allowedNames.end(),
                            [&](const std::string& name) { return EqualIgnoringCase(name, entry.extensionName); });
    });
}

bool AppConfig::HasEntryFor(const std::string& fileName, Test test) const {
    if (fileName.empty()) return engine::LogError("Il nome del file è nullo o vuoto."), false;
    const std::string extension = engine::ToLower(engine::FileExtension(fileName));
    if (extension.size() < 2) return false;
    for (const FileExtensionInfo& entry : SupportedExtensionsInfo) {
        const std::string name = extension.substr(1);
        const bool matches = name == entry.extensionName || name == GetPlatformSpecificExtension(entry, kPlatform);
        if (matches && test(entry)) return true;
    }
    return false;
}

bool AppConfig::IsSupportedExtension(const std::string& fileName) const {
    return HasEntryFor(fileName, [](const FileExtensionInfo&) { return true; });
}
bool AppConfig::IsSupportedFileForRendering(const std::string& fileName) const {
    return HasEntryFor(fileName, [](const FileExtensionInfo& entry) { return entry.canBeRendered; });
}
bool AppConfig::IsSupportedVectorFileExtensionForConversion(const std::string& fileName) const {
    return HasEntryFor(fileName, [](const FileExtensionInfo& entry) {
        return entry.isVectorType && entry.canBeConvertedToPNGOnServer;
    });
}
bool AppConfig::IsVectorFileWithoutConversionSupport(const std::string& fileName) const {
    return HasEntryFor(fileName, [](const FileExtensionInfo& entry) {
        return entry.isVectorType && !entry.canBeConvertedToPNGOnServer;
    });
}

}  // namespace ostrel
