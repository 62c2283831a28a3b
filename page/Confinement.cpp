#include "Confinement.h"

#include <QByteArray>
#include <algorithm>
#include <fcntl.h>
#include <grp.h>
#include <initializer_list>
#include <linux/landlock.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/un.h>
#include <unistd.h>

namespace {

using Access = decltype(landlock_path_beneath_attr::allowed_access);

constexpr Access everything = (LANDLOCK_ACCESS_FS_MAKE_SYM << 1) - 1;
constexpr Access reading =
    LANDLOCK_ACCESS_FS_EXECUTE | LANDLOCK_ACCESS_FS_READ_FILE | LANDLOCK_ACCESS_FS_READ_DIR;
/// More than that is refused for what is no folder.
constexpr Access ofFiles =
    LANDLOCK_ACCESS_FS_EXECUTE | LANDLOCK_ACCESS_FS_READ_FILE | LANDLOCK_ACCESS_FS_WRITE_FILE;

void allow(int rules, const char* path, Access access) {
    const int place = open(path, O_PATH | O_CLOEXEC);
    if (place < 0)
        return;
    struct stat found;
    const bool isFolder = fstat(place, &found) == 0 && S_ISDIR(found.st_mode);
    const landlock_path_beneath_attr rule{.allowed_access = isFolder ? access : access & ofFiles,
                                          .parent_fd = place};
    syscall(SYS_landlock_add_rule, rules, LANDLOCK_RULE_PATH_BENEATH, &rule, 0);
    close(place);
}

/// Opens what nobody else may.
bool connectDisplay() {
    const auto path = qgetenv("XDG_RUNTIME_DIR") + '/' + qgetenv("WAYLAND_DISPLAY");
    sockaddr_un address{.sun_family = AF_UNIX};
    if (path.size() >= qsizetype(sizeof(address.sun_path)))
        return false;
    std::ranges::copy(path, address.sun_path);
    const int display = socket(AF_UNIX, SOCK_STREAM, 0);
    if (connect(display, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0)
        return false;
    return qputenv("WAYLAND_SOCKET", QByteArray::number(display));
}

} // namespace

bool leaveRoot() {
    if (geteuid() != 0)
        return true;
    constexpr uid_t nobody = 65534;
    // The engine's sandbox works only for programs that may be looked into.
    return connectDisplay() && setgroups(0, nullptr) == 0 && setresgid(nobody, nobody, nobody) == 0 &&
           setresuid(nobody, nobody, nobody) == 0 && prctl(PR_SET_DUMPABLE, 1, 0, 0, 0) == 0;
}

void confineToSystemFiles() {
    const landlock_ruleset_attr handled{.handled_access_fs = everything};
    const int rules = int(syscall(SYS_landlock_create_ruleset, &handled, sizeof(handled), 0));
    if (rules < 0)
        return;
    // The file with the name servers can lie elsewhere.
    for (const auto* const place :
         {"/usr", "/lib", "/lib64", "/etc", "/etc/resolv.conf", "/sys", "/var/cache/fontconfig"})
        allow(rules, place, reading);
    // The engine's own sandbox writes to /proc; without that it does with less, and says nothing.
    for (const auto* const place :
         {"/proc", "/dev/shm", "/dev/null", "/dev/zero", "/dev/full", "/dev/random", "/dev/urandom"})
        allow(rules, place, everything);
    prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0);
    syscall(SYS_landlock_restrict_self, rules, 0);
    close(rules);
}
