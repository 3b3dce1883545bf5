#include "demo/server/sync/sync_service.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "demo/server/sync/raw_json.h"
#include "demo/server/test_client.h"
#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"

namespace ostrel::server {
namespace {

using engine::HttpReply;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::UnorderedElementsAre;

enum Type { team, bundle, kit };

struct Save {
    std::string id;
    Type type = kit;
    std::string shop = "1001";
    int status = 0;
    int workflow = 0;
    std::vector<std::string> files = {};
    std::string parent = {};
    bool isNewRevision = false;
    std::string teamId = "team-1";
};

// A device that stores and fetches saves for one user.
struct Device : TestClient {
    explicit Device(BackEnd& backEnd, const std::string& user = {}) : TestClient{backEnd} {
        if (!user.empty()) SignIn(user);
    }

    HttpReply Call(const std::string& path, const std::string& members = {}) const {
        return Post("/sync/" + path,
                    "{\"BearerToken\":\"" + token + '"' + (members.empty() ? "" : ",") + members + '}');
    }
    HttpReply Put(const Save& save) const {
        std::string files;
        for (const std::string& file : save.files)
            files += (files.empty() ? "" : ",") + ("{\"FileName\":\"" + file + "\"}");
        const std::string info = "\"FileInfo\":{\"SaveID\":\"" + save.id + "\",\"TeamID\":\"" + save.teamId +
                                 "\",\"ShopID\":\"" + save.shop + "\",\"SaveType\":" + std::to_string(save.type) +
                                 ",\"WFStatus\":" + std::to_string(save.status) +
                                 ",\"CSPatchWorkflow\":" + std::to_string(save.workflow) + ",\"FingerPrint\":\"F1\"}";
        const std::string payload =
            "\"Payload\":{ \"ID\":\"" + save.id + "\",\"WFStatus\":" + std::to_string(save.status) +
            ",\"odd\": [1.50,{\"}\":\"\\\"\"}],\"FingerPrint\":" + "\"F1\",\"RelatedFileInfos\":[" + files +
            "],\"RevisionData\":{\"ParentID\":\"" + save.parent + "\"},\"Name\":\"name\",\"kitName\":\"kit name\"}";
        return Call("PutSave", info + ",\"IsNewRevision\":" + (save.isNewRevision ? "true," : "false,") + payload);
    }
    static std::string Token(const HttpReply& reply) {
        const std::string_view token = RawField(RawField(reply.body, "Payload"), "TransactionToken");
        return token.size() < 2 ? "" : std::string(token.substr(1, token.size() - 2));
    }
    HttpReply PutFile(const std::string& transaction, const std::string& name, const std::string& bytes) const {
        return Send("PUT", "/sync/PutImage/" + transaction + "/" + name, bytes);
    }
    HttpReply End(const std::string& transaction) const { return Call("EndTransaction/" + transaction); }
    // Everything at once; gives the status that the service ended with.
    int Upload(const Save& save) const {
        const HttpReply opened = Put(save);
        if (opened.status != 200) return opened.status;
        for (const std::string& file : save.files) PutFile(Token(opened), file, "bytes of " + file);
        return End(Token(opened)).status;
    }
    std::vector<std::string> Toc(const std::string& options = "[]") const {
        const std::string body = Call("RetrieveTOC", "\"Options\":" + options).body;
        std::vector<std::string> ids;
        for (size_t at = 0; (at = body.find("\"SaveID\":\"", at)) != std::string::npos;) {
            at += 10;
            ids.push_back(body.substr(at, body.find('"', at) - at));
        }
        return ids;
    }
    HttpReply Retrieve(const std::string& id) const { return Call("RetrieveSave", "\"SaveId\":\"" + id + '"'); }
    std::string Info(const std::string& id, std::string_view field) const {
        return std::string(RawField(RawField(Retrieve(id).body, "FileInfo"), field));
    }
    HttpReply Image(const std::string& id, const std::string& name) const {
        return Call("RetrieveImage", "\"SaveId\":\"" + id + "\",\"ImageName\":\"" + name + '"');
    }
};

std::string ResultCode(const HttpReply& reply) {
    return std::string(RawField(RawField(reply.body, "Results"), "ResultCode"));
}

TEST(SyncService, ShowsNothingOfASaveBeforeItIsCommittedWhole) {
    BackEnd backEnd({});
    const Device anna(backEnd, "anna.shop");
    Save save{.id = "k1", .workflow = 2, .files = {"a.png", "b.png"}};

    HttpReply absent = anna.Retrieve("k1");
    EXPECT_EQ(absent.status, 200);
    EXPECT_EQ(ResultCode(absent), "400");
    const std::string first = Device::Token(anna.Put(save));
    EXPECT_EQ(anna.PutFile(first, "a.png", "old a").status, 200);
    EXPECT_EQ(anna.PutFile(first, "a.png", "a").status, 200);
    EXPECT_EQ(anna.PutFile("tx-unknown", "a.png", "a").status, 404);
    EXPECT_EQ(anna.End(first).status, 400) << "b.png is missing";
    EXPECT_THAT(anna.Toc(), IsEmpty());
    EXPECT_EQ(anna.PutFile(first, "b.png", "").status, 200) << "the transaction stayed open";
    const HttpReply committed = anna.End(first);
    EXPECT_EQ(committed.status, 200);
    EXPECT_EQ(anna.End(first).body, committed.body) << "the answer may have been lost";
    EXPECT_EQ(anna.PutFile(first, "a.png", "late").status, 404);

    EXPECT_THAT(anna.Toc(), ElementsAre("k1"));
    EXPECT_THAT(anna.Retrieve("k1").body,
                HasSubstr("\"Payload\":{ \"ID\":\"k1\",\"WFStatus\":0,\"odd\": [1.50,{\"}\":"));
    EXPECT_EQ(anna.Info("k1", "Name"), "\"kit name\"");
    EXPECT_EQ(anna.Info("k1", "__v"), "1");
    EXPECT_EQ(anna.Info("k1", "CodeFormatted"), "\"CL0000101\"");
    EXPECT_EQ(anna.Image("k1", "a.png").body, "a");
    EXPECT_EQ(anna.Image("k1", "b.png").status, 200);

    // Files that are not sent again are kept, those that are no longer named are dropped; the number stays.
    save.workflow = 1;
    save.files = {"a.png"};
    const std::string second = Device::Token(anna.Put(save));
    EXPECT_EQ(anna.End(second).status, 200);
    EXPECT_EQ(anna.Image("k1", "a.png").body, "a");
    EXPECT_EQ(anna.Image("k1", "b.png").status, 404);
    EXPECT_EQ(anna.Info("k1", "__v"), "2");
    EXPECT_EQ(anna.Info("k1", "__vServer"), "0");
    EXPECT_EQ(anna.Info("k1", "CodeFormatted"), "\"FO0000101\"");
    EXPECT_EQ(anna.Upload({.id = "b1", .type = bundle}), 200);
    EXPECT_EQ(anna.Info("b1", "CodeFormatted"), "\"CU0000102\"");
    EXPECT_EQ(anna.Upload({.id = "t1", .type = team}), 200);
    EXPECT_EQ(anna.Info("t1", "CodeFormatted"), "\"\"");
}

TEST(SyncService, GuardsTheSavesOfEachShop) {
    BackEnd backEnd({});
    const Device anna(backEnd, "anna.shop"), liam(backEnd, "liam.shop"), lara(backEnd, "lara.lab"), guest(backEnd);
    Device aldo(backEnd, "aldo.agent");
    const Device aldoForAnna = [&] {
        Device agent = aldo;
        agent.actingFor = "Demo Sport Parma";
        return agent;
    }();
    ASSERT_EQ(anna.Upload({.id = "k1", .files = {"a.png"}}), 200);

    const struct {
        const char* who;
        const Device& device;
        int read, write, deletion, takeOver;
    } cases[] = {
        {"owner", anna, 200, 200, 200, 403},
        {"another shop", liam, 403, 403, 403, 403},
        {"laboratory", lara, 200, 200, 403, 200},
        {"agent", aldo, 403, 403, 403, 403},
        {"agent at work for the owner", aldoForAnna, 200, 200, 200, 403},
        {"guest", guest, 401, 401, 401, 401},
    };
    for (const auto& expected : cases) {
        EXPECT_EQ(expected.device.Retrieve("k1").status, expected.read) << expected.who;
        EXPECT_EQ(expected.device.Image("k1", "a.png").status, expected.read) << expected.who;
        EXPECT_EQ(expected.device.Put({.id = "k1"}).status, expected.write) << expected.who;
        EXPECT_EQ(expected.device.Put({.id = "k1", .status = 1}).status, expected.deletion) << expected.who;
        EXPECT_EQ(expected.device.Put({.id = "k1", .shop = "LAB"}).status, expected.takeOver) << expected.who;
    }
    EXPECT_EQ(lara.Put({.id = "new"}).status, 403) << "only shops make saves of a shop";
    EXPECT_EQ(anna.Put({.id = "SendToStore", .type = team}).status, 400);
    EXPECT_EQ(backEnd.Answer({.address = "/sync/LabFlowGetImage/k1/a.png"}).body, "bytes of a.png");
    EXPECT_EQ(anna.Upload({.id = "k1", .status = 1}), 200);
    EXPECT_EQ(anna.Image("k1", "a.png").status, 200) << "a deleted save keeps its files";
}

TEST(SyncService, ListsWhatEachUserAsksFor) {
    BackEnd backEnd({});
    const Device anna(backEnd, "anna.shop"), liam(backEnd, "liam.shop"), lara(backEnd, "lara.lab");
    ASSERT_EQ(anna.Upload({.id = "team-1", .type = team}), 200);
    ASSERT_EQ(anna.Upload({.id = "waiting", .status = 3, .workflow = 2}), 200);
    ASSERT_EQ(anna.Upload({.id = "draft", .status = 0, .workflow = 2}), 200);
    ASSERT_EQ(anna.Upload({.id = "bundle", .type = bundle, .status = 3}), 200);
    ASSERT_EQ(liam.Upload({.id = "team-2", .type = team, .shop = "1002"}), 200);
    ASSERT_EQ(liam.Upload({.id = "approved", .shop = "1002", .status = 21, .workflow = 1, .teamId = "team-2"}), 200);

    EXPECT_THAT(anna.Toc(), UnorderedElementsAre("team-1", "waiting", "draft", "bundle"));
    EXPECT_THAT(lara.Toc(), IsEmpty());
    constexpr auto option = R"([{"TargetShop":"all_shops","IncludeTeams":)";
    EXPECT_THAT(lara.Toc(option + std::string(R"(true,"States":[3,21],"PatchWorkflows":[1,2],"SaveType":[]}])")),
                UnorderedElementsAre("waiting", "team-1", "approved", "team-2"));
    EXPECT_THAT(lara.Toc(option + std::string(R"(false,"States":[3],"SaveType":[1]}])")), ElementsAre("bundle"));
    EXPECT_THAT(liam.Toc(option + std::string("true}]")), UnorderedElementsAre("team-2", "approved"))
        << "a shop sees its own saves whatever it asks for";
}

TEST(SyncService, DeliversToAShopsInbox) {
    BackEnd backEnd({});
    const Device anna(backEnd, "anna.shop"), liam(backEnd, "liam.shop");
    Device guest(backEnd);
    const Save gift{.id = "gift", .shop = "", .status = 9, .files = {"a.png"}};
    guest.token = "STS#9999";
    EXPECT_EQ(guest.Upload(gift), 400);
    guest.token = "STS#1001";
    EXPECT_EQ(guest.Upload({.id = "gift", .status = 0}), 400) << "only requests can be sent";
    EXPECT_EQ(guest.Upload(gift), 200);
    EXPECT_EQ(guest.Upload(gift), 400) << "what was sent cannot be replaced";
    EXPECT_EQ(guest.Retrieve("gift").status, 401);

    EXPECT_THAT(anna.Toc(), ElementsAre("gift"));
    EXPECT_EQ(anna.Info("gift", "TeamID"), "\"SendToStore\"");
    constexpr auto accept = R"("SaveId":"gift","TeamId":"team-1")";
    EXPECT_EQ(liam.Call("AcceptInbox", accept).status, 403);
    EXPECT_EQ(anna.Call("AcceptInbox", accept).status, 200);
    EXPECT_EQ(anna.Call("AcceptInbox", accept).status, 400);
    EXPECT_EQ(anna.Info("gift", "TeamID"), "\"team-1\"");
    EXPECT_EQ(anna.Info("gift", "WFStatus"), "0");
    EXPECT_EQ(anna.Info("gift", "FingerPrint"), "\"F1\"");
    EXPECT_EQ(anna.Info("gift", "__v"), "1");
}

TEST(SyncService, ReservesRevisionsOfTheLatestOnly) {
    BackEnd backEnd({});
    const Device anna(backEnd, "anna.shop"), liam(backEnd, "liam.shop");
    ASSERT_EQ(anna.Upload({.id = "draft"}), 200);
    ASSERT_EQ(anna.Upload({.id = "k1", .status = 21}), 200);
    const auto request = [](const std::string& parent, const std::string& revision) {
        return "\"RootSaveID\":\"k1\",\"ParentSaveID\":\"" + parent + "\",\"NewRevisionSaveID\":\"" + revision + '"';
    };
    const Save revision{.id = "r1", .status = 21, .parent = "k1", .isNewRevision = true};
    EXPECT_EQ(anna.Upload(revision), 409);
    EXPECT_EQ(anna.Call("RequestNewRevision", request("draft", "r1")).status, 400);
    EXPECT_EQ(anna.Call("RequestNewRevision", request("nothing", "r1")).status, 400);
    EXPECT_EQ(anna.Call("RequestNewRevision", request("k1", "draft")).status, 400);
    EXPECT_EQ(liam.Call("RequestNewRevision", request("k1", "r1")).status, 403);
    EXPECT_EQ(anna.Call("RequestNewRevision", request("k1", "unused")).status, 200);
    EXPECT_EQ(anna.Call("RequestNewRevision", request("k1", "r1")).status, 200);
    EXPECT_EQ(anna.Upload(revision), 200);
    EXPECT_THAT(anna.Call("RequestNewRevision", request("k1", "r2")).body, HasSubstr("\"REVISION_NOT_LATEST\""));
    EXPECT_EQ(anna.Call("RequestNewRevision", request("r1", "r2")).status, 200);
    EXPECT_EQ(anna.Upload({.id = "r1", .status = 1, .parent = "k1"}), 200);
    EXPECT_EQ(anna.Call("RequestNewRevision", request("k1", "r3")).status, 200) << "the revision was deleted";
}

TEST(SyncService, KeepsSavesAcrossARestart) {
    const engine::TemporaryFolder folder;
    std::string token, transaction, answer;
    {
        BackEnd backEnd({.state = folder.Path()});
        const Device anna(backEnd, "anna.shop");
        token = anna.token;
        transaction = Device::Token(anna.Put({.id = "../k1", .files = {"../a.png"}}));
        EXPECT_EQ(anna.PutFile(transaction, "..%2Fa.png", "a").status, 200);
        answer = anna.End(transaction).body;
    }
    EXPECT_EQ(engine::ListFiles(folder.Path()).size(), 1u) << "names in requests never become paths";
    BackEnd backEnd({.state = folder.Path()});
    Device anna(backEnd);
    anna.token = token;
    EXPECT_THAT(anna.Toc(), ElementsAre("../k1"));
    EXPECT_EQ(anna.Image("../k1", "../a.png").body, "a");
    EXPECT_EQ(anna.End(transaction).body, answer);
    EXPECT_EQ(anna.Upload({.id = "k2"}), 200);
    EXPECT_EQ(anna.Info("k2", "Code"), "102");
}

TEST(SyncService, BeginsWithTheSeedAndKeepsWhatChanged) {
    const engine::TemporaryFolder folder;
    const auto write = [&](const std::string& name, std::string_view text) {
        ASSERT_TRUE(engine::WriteFileAtomically(folder / "seed/1001/" + name, text));
    };
    write("../publications.json", R"({"payload":[{"brochure_id":"k8","club_id":"77"}]})");
    write("team-1/team-1.json",
          R"({"ID":"team-1","Name":"AC Lupi","ModificationDate":"2020-01-01T00:00:00.0000000Z"})");
    write("team-1/Kits/k8/k8.json",
          R"({"ID":"k8","kitName":"Home","Code":8,"CodeFormatted":"CL0000008","WFStatus":30,"CSPatchWorkflow":2,)"
          R"("FingerPrint":"F8","ModificationDate":"2020-01-11T10:00:00.0000000Z",)"
          R"("RelatedFileInfos":[{"FileName":"a.png"}]})");
    write("team-1/Kits/k8/a.png", "a");
    write("SendToStore/CustomBundles/b1/b1.json", R"({"ID":"b1","WFStatus":9})");
    const auto today = std::chrono::sys_days(std::chrono::year(2026) / 12 / 26) + std::chrono::hours(12);
    const BackEndOptions options{.content = folder.Path(), .state = folder / "state", .now = [=] { return today; }};
    {
        BackEnd backEnd(options);
        const Device anna(backEnd, "anna.shop");
        EXPECT_THAT(anna.Toc(), UnorderedElementsAre("team-1", "k8", "b1"));
        EXPECT_EQ(anna.Info("b1", "TeamID"), "\"SendToStore\"");
        EXPECT_EQ(anna.Info("k8", "FingerPrint"), "\"F8\"");
        EXPECT_EQ(anna.Info("k8", "ModificationDate"), "\"2026-12-26T10:00:00.0000000Z\"");
        EXPECT_THAT(anna.Retrieve("team-1").body, HasSubstr("\"ModificationDate\":\"2026-12-16T00:00:00.0000000Z\""));
        EXPECT_EQ(anna.Image("k8", "a.png").body, "a");
        EXPECT_THAT(anna.Get("/api/clubs").body, HasSubstr(R"("brochure":[{"id":"k8","status":1}])"));
        const std::string transaction = Device::Token(anna.Put({.id = "k8", .workflow = 2, .files = {"a.png"}}));
        EXPECT_EQ(anna.End(transaction).status, 200);
    }
    BackEnd backEnd(options);
    const Device anna(backEnd, "anna.shop");
    EXPECT_EQ(anna.Info("k8", "__v"), "2");
    EXPECT_EQ(anna.Info("k8", "CodeFormatted"), "\"CL0000008\"");
    EXPECT_EQ(anna.Image("k8", "a.png").body, "a");
    anna.Post("/control/reset", "{}");
    EXPECT_EQ(Device(backEnd, "anna.shop").Info("k8", "__v"), "1");
}

TEST(SyncService, ForgetsTransactionsAndRaisesItsOwnVersionOnlyForItsOwnChanges) {
    auto now = std::chrono::system_clock::now();
    BackEnd backEnd({.now = [&] { return now; }});
    const Device anna(backEnd, "anna.shop");
    const std::string forgotten = Device::Token(anna.Put({.id = "k1"}));
    now += std::chrono::minutes(61);
    ASSERT_EQ(anna.Upload({.id = "k2"}), 200);
    EXPECT_EQ(anna.End(forgotten).status, 404);

    EXPECT_EQ(anna.Post("/control/edit", R"({"SaveId":"k2","Name":"new \"name\""})").status, 200);
    EXPECT_EQ(anna.Info("k2", "__vServer"), "1");
    EXPECT_EQ(anna.Info("k2", "__v"), "1");
    EXPECT_NE(anna.Info("k2", "FingerPrint"), "\"F1\"");
    EXPECT_THAT(anna.Retrieve("k2").body, HasSubstr(R"("kitName":"new \"name\"")"));
}

TEST(SyncService, TurnsAwayOldApplications) {
    const engine::TemporaryFolder folder;
    const std::string configuration = folder / "pkgs/PlatformConfigs/ANDROID.json";
    ASSERT_TRUE(engine::WriteFileAtomically(configuration, R"({"PROD":{"MINIMUM_APP_VERSION":"1.9.0"}})"));
    BackEnd backEnd({.content = folder.Path()});
    const Device anna(backEnd, "anna.shop");
    const std::pair<const char*, int> cases[] = {{"1.8.9", 426}, {"1.9", 200}, {"1.10.0", 200}, {"2", 200}};
    for (const auto& [version, status] : cases) {
        const HttpReply reply = backEnd.Answer({.method = "POST",
                                                .address = "/sync/RetrieveTOC",
                                                .headers = {{"AppVersion", version}},
                                                .body = engine::HttpBytes{"{\"BearerToken\":\"" + anna.token + "\"}"}});
        EXPECT_EQ(reply.status, status) << version;
        EXPECT_EQ(ResultCode(reply), std::to_string(status));
    }
}

}  // namespace
}  // namespace ostrel::server
