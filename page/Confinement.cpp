#include "Confinement.h"

#include <QByteArray>
#include <algorithm>
#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <grp.h>
#include <initializer_list>
#include <linux/capability.h>
#include <linux/landlock.h>
#include <memory>
#include <sched.h>
#include <seccomp.h>
#include <sys/ioctl.h>
#include <sys/mount.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

pid_t confined = 0;

void write(const char* path, const QByteArray& text) {
    const int file = open(path, O_WRONLY | O_CLOEXEC);
    static_cast<void>(::write(file, text.constData(), size_t(text.size())));
    close(file);
}

/// Goes on in a child for which there are no other programs: it can't name them, and /proc shows its own
/// only. What is left here waits for its end. Some systems forbid that; then the rest has to do.
void leaveOthers() {
    const auto user = QByteArray::number(geteuid());
    const auto group = QByteArray::number(getegid());
    if (unshare(CLONE_NEWUSER | CLONE_NEWPID | CLONE_NEWNS) != 0)
        return;
    write("/proc/self/setgroups", "deny");
    write("/proc/self/uid_map", user + ' ' + user + " 1");
    write("/proc/self/gid_map", group + ' ' + group + " 1");
    confined = fork();
    // A signal to -1 would end all programs of the person.
    if (confined < 0)
        _exit(1);
    if (confined != 0) {
        signal(SIGTERM, [](int) { kill(confined, SIGKILL); });
        int status = 0;
        while (waitpid(confined, &status, 0) < 0)
            if (errno != EINTR)
                _exit(1);
        _exit(WIFEXITED(status) ? WEXITSTATUS(status) : 1);
    }
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    mount("proc", "/proc", "proc", MS_NOSUID | MS_NODEV | MS_NOEXEC, nullptr);
    // It came with all rights over itself.
    __user_cap_header_struct header{.version = _LINUX_CAPABILITY_VERSION_3};
    constexpr __user_cap_data_struct none[_LINUX_CAPABILITY_U32S_3] = {};
    syscall(SYS_capset, &header, none);
}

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

bool closeFiles(const char* own) {
    const landlock_ruleset_attr handled{.handled_access_fs = everything};
    const int rules = int(syscall(SYS_landlock_create_ruleset, &handled, sizeof(handled), 0));
    if (rules < 0)
        return false;
    // The file with the name servers can lie elsewhere.
    for (const auto* const place :
         {"/usr", "/lib", "/lib64", "/etc", "/etc/resolv.conf", "/sys", "/var/cache/fontconfig"})
        allow(rules, place, reading);
    // The engine's own sandbox writes to /proc; without that it does with less, and says nothing.
    for (const auto* const place :
         {own, "/proc", "/dev/null", "/dev/zero", "/dev/full", "/dev/random", "/dev/urandom"})
        allow(rules, place, everything);
    const bool closed = syscall(SYS_landlock_restrict_self, rules, 0) == 0;
    close(rules);
    return closed;
}

/// What Landlock leaves to everybody, beside sockets and signals.
constexpr int refused[] = {
    // Would open sockets past the filter.
    SCMP_SYS(io_uring_setup),
    // Memory of other programs, such as the pictures of their windows, and what they tell each other there.
    SCMP_SYS(shmget), SCMP_SYS(shmat), SCMP_SYS(shmctl), SCMP_SYS(semget), SCMP_SYS(semop),
    SCMP_SYS(semtimedop), SCMP_SYS(semctl), SCMP_SYS(msgget), SCMP_SYS(msgsnd), SCMP_SYS(msgrcv),
    SCMP_SYS(msgctl), SCMP_SYS(mq_open), SCMP_SYS(mq_unlink),
    // Memory that the kernel reads for nobody, not even for the display when a picture lies in it.
    /* memfd_secret */ 447,
    // The person's secrets in the kernel.
    SCMP_SYS(keyctl), SCMP_SYS(add_key), SCMP_SYS(request_key),
    // Signals; `kill` is left for asking whether a program runs. A program that fails ends without them, too.
    SCMP_SYS(tkill), SCMP_SYS(tgkill), SCMP_SYS(rt_sigqueueinfo), SCMP_SYS(rt_tgsigqueueinfo),
    SCMP_SYS(pidfd_send_signal),
    // Changes of files that needn't be opened for it. The numbers are younger than the library.
    SCMP_SYS(truncate), SCMP_SYS(truncate64), SCMP_SYS(chmod), SCMP_SYS(fchmodat), /* fchmodat2 */ 452,
    SCMP_SYS(chown), SCMP_SYS(chown32), SCMP_SYS(lchown), SCMP_SYS(lchown32), SCMP_SYS(fchownat),
    SCMP_SYS(setxattr), SCMP_SYS(lsetxattr), /* setxattrat */ 463, SCMP_SYS(removexattr),
    SCMP_SYS(lremovexattr), /* removexattrat */ 466, SCMP_SYS(utime), SCMP_SYS(utimes), SCMP_SYS(futimesat),
    SCMP_SYS(utimensat), SCMP_SYS(utimensat_time64), /* file_setattr */ 469,
    // News of folders, with the names of files in them.
    SCMP_SYS(inotify_add_watch), SCMP_SYS(fanotify_mark)};

/// How soon a program runs, and where: what has to stand at that place for the caller alone.
constexpr struct {
    int call;
    unsigned place;
    unsigned own;
} onlyForItself[] = {{SCMP_SYS(sched_setscheduler), 0, 0},
                     {SCMP_SYS(sched_setparam), 0, 0},
                     {SCMP_SYS(sched_setattr), 0, 0},
                     {SCMP_SYS(sched_setaffinity), 0, 0},
                     {SCMP_SYS(setpriority), 0, PRIO_PROCESS},
                     {SCMP_SYS(setpriority), 1, 0},
                     {SCMP_SYS(ioprio_set), 0, /* IOPRIO_WHO_PROCESS */ 1},
                     {SCMP_SYS(ioprio_set), 1, 0}};

/// The kernel reads only half of such a value: what else stands in the other half must not hide it from the
/// rule.
scmp_arg_cmp is(unsigned place, unsigned value) {
    return SCMP_CMP(place, SCMP_CMP_MASKED_EQ, 0xffffffff, value);
}

/// Sockets of other programs are closed, too: the bus with the keyring is one.
bool refuseCalls(Network network) {
    const std::unique_ptr<void, decltype(&seccomp_release)> filter(seccomp_init(SCMP_ACT_ALLOW),
                                                                   seccomp_release);
    if (!filter)
        return false;
    const auto refuse = [&](int call, auto... conditions) {
        return seccomp_rule_add(filter.get(), SCMP_ACT_ERRNO(EACCES), call, sizeof...(conditions),
                                conditions...) == 0;
    };
    for (const int call : refused)
        if (!refuse(call))
            return false;
    const auto allowed = [&](int family) {
        return network == Network::web && (family == AF_INET || family == AF_INET6 || family == AF_NETLINK);
    };
    for (int family = 0; family < AF_MAX; ++family)
        if (!allowed(family) && !refuse(SCMP_SYS(socket), is(0, family)))
            return false;
    for (const auto& [call, place, own] : onlyForItself)
        if (!refuse(call, SCMP_CMP(place, SCMP_CMP_NE, own)))
            return false;
    const bool closed =
        // Datagrams reach whoever they are addressed to, also from a pair. Raw ones are the same here.
        refuse(SCMP_SYS(socketpair), SCMP_A1(SCMP_CMP_MASKED_EQ, SOCK_DGRAM, SOCK_DGRAM)) &&
        refuse(SCMP_SYS(kill), SCMP_A1(SCMP_CMP_NE, 0)) &&
        // Limits of other programs, and signals to them as news of a file: both can end them.
        refuse(SCMP_SYS(prlimit64), SCMP_A0(SCMP_CMP_NE, 0)) && refuse(SCMP_SYS(fcntl), is(1, F_SETOWN)) &&
        refuse(SCMP_SYS(fcntl), is(1, F_SETOWN_EX)) && refuse(SCMP_SYS(ioctl), is(1, FIOSETOWN)) &&
        refuse(SCMP_SYS(ioctl), is(1, SIOCSPGRP));
    return closed && seccomp_load(filter.get()) == 0;
}

} // namespace

void closeInherited() {
    close_range(STDERR_FILENO + 1, ~0U, 0);
}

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

bool leaveRoot(const char* own) {
    if (geteuid() != 0)
        return true;
    constexpr uid_t nobody = 65534;
    if (*own && chown(own, nobody, nobody) != 0)
        return false;
    // The engine's sandbox works only for programs that may be looked into.
    return setgroups(0, nullptr) == 0 && setresgid(nobody, nobody, nobody) == 0 &&
           setresuid(nobody, nobody, nobody) == 0 && prctl(PR_SET_DUMPABLE, 1, 0, 0, 0) == 0;
}

bool confine(Network network, const char* own) {
    leaveOthers();
    // Without it neither is allowed; whoever gave up rights keeps none of them in what it starts.
    prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0);
    const bool isClosed = closeFiles(own);
    return refuseCalls(network) && isClosed;
}
