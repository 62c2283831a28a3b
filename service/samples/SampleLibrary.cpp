#include "KeptFiles.h"
#include "SampleAreas.h"
#include "SampleFiles.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

void makeSampleLibrary(Service& service) {
    const auto keep = [&](const QString& owner, std::chrono::hours ago, const QString& name, const char* type,
                          const QByteArray& bytes) -> LibraryFile& {
        const auto& media = keepFile(
            service.world,
            {.id = newId(), .owner = service.id(owner), .name = name, .type = type, .isPrivate = true},
            bytes);
        return service.world.library.add({.id = media.id, .saved = service.world.stamp(-ago)});
    };
    const auto sample = [&](const QString& owner, std::chrono::hours ago, const QString& name,
                            const char* type) -> LibraryFile& {
        return keep(owner, ago, name, type, SampleFiles::read(name));
    };
    const auto invite = [](LibraryFile& file, const QString& account) {
        file.invitations.push_back({.id = newId(), .userId = account});
    };
    sample("elis", 20h, "Prices.pdf", "application/pdf").isPublic = true;
    invite(sample("ines", 44h, "Ferry.mp4", "video/mp4"), service.id("elis"));
    auto& budget = sample("elis", 70h, "Launch budget.csv", "text/csv");
    invite(budget, service.id("maya"));
    budget.invitations.push_back({.id = newId(), .email = "oskar.brandt@example.com"});
    sample("elis", 90h, "Launch photos.zip", "application/zip");
    sample("elis", 200h, "Whistled tune.m4a", "audio/mp4");
    for (int week = 1; week <= 60; ++week)
        keep("elis", week * 168h + 9h, QStringLiteral("Week notes %1.txt").arg(61 - week), "text/plain",
             "What was done, and what comes next.\n");
}

} // namespace service
