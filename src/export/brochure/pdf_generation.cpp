// From the share button to the file: prices, the document, the request. Whatever fails ends in a dialog over the form
// as it was.
#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/storage/service_overrides.h"
#include "engine/core/awaited.h"
#include "engine/core/background.h"
#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/gfx/codecs.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "export/brochure/pdf_service.h"
#include "export/brochure/pdf_share_canvas_behaviour.h"
#include "export/payload/ostrel_pdf.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/utilities/email.h"
#include "prices/price_manager.h"
#include "refdata/tables/sku_updates.h"
#include "savedata/savedata_team.h"
#include "savedata/services.h"
#include "startup/content/connection.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

// From its file: the picture in the cache is as small as the side menu shows it.
engine::Routine AddTeamLogo(std::shared_ptr<SavedataTeam> team, OstrelPDF* document) {
    const auto encode = [bytes = ISaveFolders::Find()->ReadFile(*team, team->Logo).bytes] {
        constexpr int kGreatestEdge = 1024;
        const auto picture = engine::DecodePictureWithin(bytes, kGreatestEdge);
        return picture ? engine::ToBase64(engine::EncodePng(*picture)) : std::string();
    };
    engine::Background encoder(1);
    encoder.Run(encode, [document](std::string png) { document->TeamLogo = std::move(png); });
    co_await encoder.Finish();
}

}  // namespace

void PDFShareCanvasBehaviour::Share() {
    const std::string& email = EmailInput->Text();
    EmailInput->SetWrong(!IsEmailValid(email));  // only a hint: it may be two addresses, or an unusual one
    if ((m_contents.customBundles.empty() && m_contents.kits.empty()) || email.empty())
        return Tell("OSTREL_CUSTOM", "FILL_REQUIRED_FIELDS");
    SetLoading(true);
    form->SetInteractive(false);
    RememberContact();
    m_generation.Stop();  // it may be about to tell of the last attempt
    m_generation = Start(DownloadPDF());
}

engine::Routine PDFShareCanvasBehaviour::DownloadPDF() {
    constexpr double kTimeout = 600;
    bool isConnected = false;
    co_await CheckConnection(&isConnected);
    const char* errorKey = isConnected ? nullptr : "PDF_CONNECTION_REQUIRED";
    if (!errorKey && m_contents.showPrices) co_await FetchPrices(&errorKey);
    if (!errorKey) co_await UploadTeamLogo(&errorKey);
    if (errorKey) co_return co_await EndWithError(errorKey, 0.5);

    engine::Log("Generating pdf payload");
    std::string json;
    OstrelPDF document = ReadForm();
    if (m_teamLogo && !m_logoInstead && !document.getFilesFromServer) co_await AddTeamLogo(m_contents.team, &document);
    co_await GenerateJsonString(std::move(document), m_contents, &json);
    if (json.empty()) co_return co_await EndWithError("PDF_GENERATION_ERROR", 0);

    const std::optional<std::string> overridden = ServiceOverrides::Self().PDFEndpoint;
    if (overridden) engine::Log("<color=orange> Override PDF Endpoint:</color> " + *overridden);
    engine::HttpRequest request = RequestToPDFService(overridden.value_or(Connection::Self().PDFServiceURL));
    request.timeout = kTimeout;
    engine::Log("PDF REQUEST " + request.address);
    engine::HttpReply reply;
    co_await Post(std::move(request), std::move(json), &reply);
    const auto path = SaveReply(reply, "%PDF", GetFileName());
    if (!path) co_return co_await EndWithError("PDF_GENERATION_ERROR", 1);

    engine::Log("PDF SAVED " + *path);
    SetLoading(false);
    Close();
    const std::string subject = engine::Trim("Brochure " + engine::Trim(TeamNameInput->Text()));
    engine::Application::Current().GetShareSheet().Share(*path, subject, "Ostrel Share");
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::Share,
                                       OstrelAnalytics::OstrelAnalyticAction::PDFGenerated);
}

engine::Routine PDFShareCanvasBehaviour::FetchPrices(const char** errorKey) {
    PriceManager::SKUs skus;
    for (const auto& kit : m_contents.kits)
        for (const auto& uniform : kit->GetAllUniforms()) {
            const std::string sku = SKUUpdateHandler::GetUpdatedUniformSKU(uniform->SKU);  // as the brochure names it
            if (std::ranges::count(skus, sku) == 0) skus.push_back(sku);
        }
    if (skus.empty()) co_return;
    const engine::Awaited<PriceManager::Outcome> answer;
    PriceManager::Self()->ClearProductPriceDict();
    PriceManager::Self()->PopulateProductPrices(skus, {}, answer.Receiver());
    const PriceManager::Outcome outcome = co_await answer;
    // Before any list of shops has come, a shop has no price list.
    const auto user = OstrelUserManager::Self()->GetCurrentUserData();
    const bool hasPriceList = user->Type != OstrelUserData::UserType::Store || !user->PriceList.empty();
    if (outcome == PriceManager::Outcome::SomeFailed || !hasPriceList) *errorKey = "PDF_PRICES_NOT_LOADED";
    if (outcome == PriceManager::Outcome::NoneSent) *errorKey = "PDF_CONNECTION_REQUIRED";
}

// A lightweight brochure takes it from the cloud, and it may have just been chosen.
engine::Routine PDFShareCanvasBehaviour::UploadTeamLogo(const char** errorKey) {
    const auto& team = m_contents.team;
    const engine::Awaited<engine::Shared<engine::Texture>> logo;  // a large one may still be on its way to the form
    GameplayManager::Self()->LoadTeamLogo(team, team->Logo, logo.Receiver());
    co_await logo;
    const bool isInCloud = team->GetCloudSyncStatus() == Enums::CloudSyncStatus::Synced;
    if (!m_teamLogo || m_logoInstead || isInCloud || !OstrelUserManager::Self()->LightweightPDFGenerationEnabled())
        co_return;
    const engine::Awaited<bool> isUploaded;
    CloudSyncManager::Self()->ForceCloudSyncSave(team, isUploaded.Receiver());
    if (!co_await isUploaded) *errorKey = "NEW_REVISION_SYNC_ERROR_MODAL_TITLE";
}

OstrelPDF PDFShareCanvasBehaviour::ReadForm() const {
    OstrelPDF document;
    document.TeamName = TeamNameInput->Text();
    document.TeamInfo = TeamInfoInput->Text();
    document.Email = EmailInput->Text();
    document.Phone = PhoneInput->Text();
    document.Signature = SignatureInput->Text();
    document.Address = AddressInput->Text();
    document.pdfNote = pdfNotes->Text();
    document.ThemeId = themes->ChosenThemeId();
    document.useUserDefinedNames = UserDefinedNameToggle->IsOn();
    document.getFilesFromServer = OstrelUserManager::Self()->LightweightPDFGenerationEnabled();
    if (m_logoInstead && !m_logoInstead->empty()) {
        document.getFilesFromServer = false;  // the cloud has no such file
        document.TeamLogo = engine::ToBase64(*m_logoInstead);
    } else if (m_teamLogo && document.getFilesFromServer) {
        document.TeamLogo = m_contents.team->Logo;
    }
    return document;
}

// The code of the one save, else the time; then the shop and the team.
std::string PDFShareCanvasBehaviour::GetFileName() const {
    constexpr size_t kLongestStem = 80;  // of three bytes each, and still a name that every disk takes
    std::string stem;
    if (BrochureNotes::IsOneSave(m_contents))
        stem = m_contents.kits.empty() ? m_contents.customBundles.front()->GetSaveCodeToShow()
                                       : m_contents.kits.front()->CodeFormatted;
    if (stem.empty()) stem = SuggestFilename();
    for (const std::string& part : {OstrelUserManager::Self()->GetOwnStoreName(), TeamNameInput->Text()})
        if (!part.empty()) stem += "_" + part;
    return engine::TextHead(ZoltUtils::RemoveInvalidFilenameCharacters(stem), kLongestStem) + ".pdf";
}

engine::Routine PDFShareCanvasBehaviour::EndWithError(const char* messageKey, double pauseSeconds) {
    SetLoading(false);
    form->SetInteractive(true);
    co_await engine::Seconds(pauseSeconds);
    Tell("OSTREL_CUSTOM", messageKey);
}

}  // namespace ostrel
