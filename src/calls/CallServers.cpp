#include "CallServers.h"

#include "APIRequest.h"
#include "Clock.h"
#include "Json.h"
#include "SharedPromise.h"

#include <QScopeGuard>

namespace {

struct ServerList {
    std::vector<PeopleCallICEServer> iceServers;
};
BOOST_DESCRIBE_STRUCT(ServerList, (), (iceServers))

} // namespace

Task<std::vector<PeopleCallICEServer>> iceServers(Session session) {
    const SharedPromise<std::vector<PeopleCallICEServer>> servers;
    TaskScope waits;
    waits.start([session, servers]() -> Task<> {
        const auto none = qScopeGuard([&] { servers.resolve({}); });
        try {
            const auto list =
                co_await session.read<ServerList>(APIRequest("/calls/ice-servers", HTTPMethod::get));
            servers.resolve(list.iceServers);
        } catch (const std::exception&) {
            // Try the call without these servers.
        }
    });
    waits.start([servers]() -> Task<> {
        co_await sleepFor(3s);
        servers.resolve({});
    });
    co_return co_await servers;
}
