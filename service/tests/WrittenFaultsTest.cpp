#include "WrittenFaults.h"

#include "ApiClient.h"
#include "Files.h"

#include <QTemporaryDir>

TEST(WrittenFaults, LastUntilTheFileChanges) {
    Service service;
    ApiClient nora(service, "nora");
    const QTemporaryDir folder;
    const auto file = folder.filePath("faults");
    const service::WrittenFaults faults(service.server, file);
    const auto status = [&](const QString& path) { return nora.get(path).status; };
    Files::write(file, "GET /api/v1/conversations/inbox refused\n");
    EVENTUALLY(status("/conversations/inbox") == 503);
    Files::write(file, "GET /api/v1/users/{id} refused 1\n");
    EVENTUALLY(status("/conversations/inbox") == 200);
    const auto self = "/users/" + service.id("nora");
    EXPECT_EQ(status(self), 503);
    EXPECT_EQ(status(self), 200);
}
