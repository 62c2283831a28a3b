#include "VynConnection.h"

#include "VynProfile.h"

#include <gtest/gtest.h>

TEST(VynConnectionTest, RequiresAnAgentOnAPersonsComputer) {
    using Target = VynProfile::Settings::Target;
    const Target studio{
        .kind = "local", .agentName = "atlas", .machineId = "studio", .conversationId = "chat"};
    const auto changed = [&](auto change) {
        auto target = studio;
        change(target);
        return target;
    };
    VynProfile profile{.id = "1", .conversationId = "chat"};
    profile.settings.leftRuntimeTarget = studio;
    const VynConnection connection{.name = "atlas", .machine = "studio", .chat = "chat", .setup = "1"};
    EXPECT_EQ(VynConnection::current(profile), std::nullopt);
    EXPECT_EQ(VynConnection::previous(profile), connection);
    profile.settings.runtimeTarget = studio;
    EXPECT_EQ(VynConnection::current(profile), connection);

    const std::pair<const char*, Target> others[]{
        {"in the cloud", changed([](Target& target) { target.kind = "sandbox"; })},
        {"without a workspace", changed([](Target& target) { target.agentName = ""; })},
        {"without a computer", changed([](Target& target) { target.machineId.reset(); })},
        {"for another chat", changed([](Target& target) { target.conversationId = "other"; })}};
    for (const auto& [place, target] : others) {
        profile.settings.runtimeTarget = target;
        EXPECT_EQ(VynConnection::current(profile), std::nullopt) << place;
    }
}
