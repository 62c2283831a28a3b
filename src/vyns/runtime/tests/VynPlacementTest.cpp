#include "VynPlacement.h"

#include "APIRequest.h"
#include "NetworkError.h"
#include "VynProfile.h"

#include <gtest/gtest.h>

namespace {

using Target = VynProfile::Settings::Target;

const QString cloud = "5f0c1d7e-6f0b-4e63-9d0b-0a3d6b1f2c4d";
const QString otherCloud = "6f0c1d7e-6f0b-4e63-9d0b-0a3d6b1f2c4d";
const Target studio{.kind = "local", .agentName = "atlas", .machineId = "studio", .conversationId = "chat"};
const VynConnection atlas{.name = "atlas", .machine = "studio", .chat = "chat", .setup = "1"};

VynProfile profileOf(const std::optional<Target>& target) {
    return {.id = "1",
            .conversationId = "chat",
            .sandboxId = cloud,
            .settings = {.runtime = "cli", .runtimeTarget = target}};
}

QJsonObject bodyOf(const VynPlacement& placement) {
    return QJsonDocument::fromJson(placement.selectCloud(QUuid(cloud)).body.value()).object();
}

} // namespace

TEST(VynPlacementTest, RequiresAConsistentProfile) {
    const VynPlacement inCloud{VynPlacement::Cloud{QUuid(cloud)}};
    const std::pair<Target, std::optional<VynPlacement>> targets[] = {
        {studio, VynPlacement{VynPlacement::Local{atlas, {}}}},
        {{.kind = "local", .agentName = "", .machineId = "studio", .conversationId = "chat"}, {}},
        {{.kind = "sandbox", .sandboxId = cloud.toUpper()}, inCloud},
        {{.kind = "sandbox", .sandboxId = cloud, .conversationId = "chat"}, inCloud},
        {{.kind = "sandbox", .sandboxId = cloud, .conversationId = "another"}, {}},
        {{.kind = "sandbox", .sandboxId = otherCloud}, {}},
        {{.kind = "sandbox"}, {}}};
    for (const auto& [target, placement] : targets)
        EXPECT_EQ(VynPlacement::of(profileOf(target)), placement)
            << qPrintable(target.kind + " " + target.sandboxId.value_or("none"));

    auto leaving = profileOf({});
    leaving.settings.leftRuntimeTarget = studio;
    EXPECT_EQ(VynPlacement::of(leaving), (VynPlacement{VynPlacement::Preparing{QUuid(cloud), atlas}}));
    leaving.settings.runtimeBoundAt = "2026-01-02T03:04:05Z";
    EXPECT_EQ(VynPlacement::of(leaving), std::nullopt) << "the agent is bound to a computer";

    auto another = profileOf(studio);
    another.settings.runtime = "hosted";
    EXPECT_EQ(VynPlacement::of(another), std::nullopt);
}

TEST(VynPlacementTest, SelectingTheCloudNamesTheCurrentPlace) {
    auto profile = profileOf(studio);
    const QJsonObject expected{
        {"machine_id", "studio"}, {"agent_name", "atlas"}, {"conversation_id", "chat"}};
    QJsonObject body{{"sandbox_id", cloud},
                     {"conversation_id", "chat"},
                     {"expected_local", expected},
                     {"expected_bound_at", QJsonValue::Null}};
    EXPECT_EQ(bodyOf(*VynPlacement::of(profile)), body);
    profile.settings.runtimeBoundAt = "2026-01-02T03:04:05.678Z";
    body["expected_bound_at"] = *profile.settings.runtimeBoundAt;
    EXPECT_EQ(bodyOf(*VynPlacement::of(profile)), body);

    const VynPlacement preparing{VynPlacement::Preparing{QUuid(cloud), atlas}};
    body["expected_local"] = body["expected_bound_at"] = QJsonValue::Null;
    EXPECT_EQ(bodyOf(preparing), body);
    EXPECT_EQ(preparing.selectCloud(QUuid(cloud)).path, "/me/assistants/1/cloud-computer");
    EXPECT_THROW(preparing.selectCloud(QUuid(otherCloud)), NetworkError);
    EXPECT_THROW(VynPlacement{VynPlacement::Cloud{QUuid(cloud)}}.selectCloud(QUuid(cloud)), NetworkError);
}
