#include "ProcessSandbox.h"

#include "FileMessages.h"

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
#include <net/if.h>
#include <netinet/in.h>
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

pid_t sandboxed = 0;

void write(const char* path, const QByteArray& text) {
    const int file = open(path, O_WRONLY | O_CLOEXEC);
    static_cast<void>(::write(file, text.constData(), size_t(text.size())));
    close(file);
}

/// Turns on the loopback interface of a new network namespace, which has no other one, and sends a socket
/// that listens there to the messenger.
void openProxyPort(int messenger) {
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const ifreq loopback{.ifr_ifrn = {.ifrn_name = "lo"}, .ifr_ifru = {.ifru_flags = IFF_UP}};
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(proxyPort), .sin_addr = {.s_addr = htonl(INADDR_LOOPBACK)}};
    if (ioctl(listener, SIOCSIFFLAGS, &loopback) == 0 &&
        bind(listener, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0 &&
        listen(listener, SOMAXCONN) == 0)
        sendWith({listener}, messenger, "", 1);
    close(listener);
}

/// Continues in a child process with its own PID namespace, which can neither see nor name other programs.
/// The parent only waits for it to exit. With `messenger`, the child process also gets its own network
/// namespace. Returns false if the system forbids namespaces.
bool enterNamespaces(int messenger) {
    const auto user = QByteArray::number(geteuid());
    const auto group = QByteArray::number(getegid());
    if (unshare(CLONE_NEWUSER | CLONE_NEWPID | CLONE_NEWNS | (messenger < 0 ? 0 : CLONE_NEWNET)) != 0)
        return false;
    if (messenger >= 0)
        openProxyPort(messenger);
    write("/proc/self/setgroups", "deny");
    write("/proc/self/uid_map", user + ' ' + user + " 1");
    write("/proc/self/gid_map", group + ' ' + group + " 1");
    sandboxed = fork();
    // fork() has failed. A signal to the process -1 would end all programs of the user.
    if (sandboxed < 0)
        _exit(1);
    if (sandboxed != 0) {
        signal(SIGTERM, [](int) { kill(sandboxed, SIGKILL); });
        int status = 0;
        while (waitpid(sandboxed, &status, 0) < 0)
            if (errno != EINTR)
                _exit(1);
        _exit(WIFEXITED(status) ? WEXITSTATUS(status) : 1);
    }
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    mount("proc", "/proc", "proc", MS_NOSUID | MS_NODEV | MS_NOEXEC, nullptr);
    // The process got all capabilities in its new user namespace. Drop them.
    __user_cap_header_struct header{.version = _LINUX_CAPABILITY_VERSION_3};
    constexpr __user_cap_data_struct none[_LINUX_CAPABILITY_U32S_3] = {};
    syscall(SYS_capset, &header, none);
    return true;
}

using Access = decltype(landlock_path_beneath_attr::allowed_access);

constexpr Access everything = (LANDLOCK_ACCESS_FS_MAKE_SYM << 1) - 1;
constexpr Access reading =
    LANDLOCK_ACCESS_FS_EXECUTE | LANDLOCK_ACCESS_FS_READ_FILE | LANDLOCK_ACCESS_FS_READ_DIR;
/// Landlock refuses all other rights for files that aren't folders.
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

bool closeDescriptors(const char* own) {
    const landlock_ruleset_attr handled{.handled_access_fs = everything};
    const int rules = int(syscall(SYS_landlock_create_ruleset, &handled, sizeof(handled), 0));
    if (rules < 0)
        return false;
    for (const auto* const place : {"/usr", "/lib", "/lib64", "/etc", "/sys", "/var/cache/fontconfig"})
        allow(rules, place, reading);
    // Qt WebEngine's own sandbox writes to /proc. If that fails, it silently protects less.
    for (const auto* const place :
         {own, "/proc", "/dev/null", "/dev/zero", "/dev/full", "/dev/random", "/dev/urandom"})
        allow(rules, place, everything);
    const bool closed = syscall(SYS_landlock_restrict_self, rules, 0) == 0;
    close(rules);
    return closed;
}

/// System calls that Landlock doesn't restrict, and that are always refused.
constexpr int refused[] = {
    // io_uring could open sockets without passing this filter.
    SCMP_SYS(io_uring_setup),
    // Shared memory of other programs, such as the pictures of their windows, and messages between them.
    SCMP_SYS(shmget), SCMP_SYS(shmat), SCMP_SYS(shmctl), SCMP_SYS(semget), SCMP_SYS(semop),
    SCMP_SYS(semtimedop), SCMP_SYS(semctl), SCMP_SYS(msgget), SCMP_SYS(msgsnd), SCMP_SYS(msgrcv),
    SCMP_SYS(msgctl), SCMP_SYS(mq_open), SCMP_SYS(mq_unlink),
    // Memory that the kernel can't read, not even to display a picture that is stored there.
    /* memfd_secret */ 447,
    // The user's keys in the kernel.
    SCMP_SYS(keyctl), SCMP_SYS(add_key), SCMP_SYS(request_key),
    // Signals. `kill` stays allowed to check whether a program runs. Programs that abort end without these
    // calls, too.
    SCMP_SYS(tkill), SCMP_SYS(tgkill), SCMP_SYS(rt_sigqueueinfo), SCMP_SYS(rt_tgsigqueueinfo),
    SCMP_SYS(pidfd_send_signal),
    // Changes of files by path, without opening them. libseccomp doesn't know the calls with a number yet.
    SCMP_SYS(truncate), SCMP_SYS(truncate64), SCMP_SYS(chmod), SCMP_SYS(fchmodat), /* fchmodat2 */ 452,
    SCMP_SYS(chown), SCMP_SYS(chown32), SCMP_SYS(lchown), SCMP_SYS(lchown32), SCMP_SYS(fchownat),
    SCMP_SYS(setxattr), SCMP_SYS(lsetxattr), /* setxattrat */ 463, SCMP_SYS(removexattr),
    SCMP_SYS(lremovexattr), /* removexattrat */ 466, SCMP_SYS(utime), SCMP_SYS(utimes), SCMP_SYS(futimesat),
    SCMP_SYS(utimensat), SCMP_SYS(utimensat_time64), /* file_setattr */ 469,
    // Notifications about changes in folders, which contain the names of files.
    SCMP_SYS(inotify_add_watch), SCMP_SYS(fanotify_mark)};

/// Calls that change the priority or the processor of a program. They are only allowed for the calling
/// process itself, which means that the argument at index `place` has to be `own`.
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

/// Only compares the lower 32 bits, because the kernel ignores the upper ones. Setting these would otherwise
/// bypass the rule.
scmp_arg_cmp is(unsigned place, unsigned value) {
    return SCMP_CMP(place, SCMP_CMP_MASKED_EQ, 0xffffffff, value);
}

/// Also refuses Unix sockets, because other programs can be reached through them, such as the bus with the
/// keyring.
bool filterSystemCalls(bool hasOwnNetwork) {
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
    for (int family = 0; family < AF_MAX; ++family)
        if (!(hasOwnNetwork && family == AF_INET) && !refuse(SCMP_SYS(socket), is(0, family)))
            return false;
    for (const auto& [call, place, own] : onlyForItself)
        if (!refuse(call, SCMP_CMP(place, SCMP_CMP_NE, own)))
            return false;
    const bool closed =
        // Datagrams can be sent to any address, even from a socket pair. SOCK_RAW means the same for Unix
        // sockets.
        refuse(SCMP_SYS(socketpair), SCMP_A1(SCMP_CMP_MASKED_EQ, SOCK_DGRAM, SOCK_DGRAM)) &&
        refuse(SCMP_SYS(kill), SCMP_A1(SCMP_CMP_NE, 0)) &&
        // Both the limits of a program and the signals for the owner of a file could end another program.
        refuse(SCMP_SYS(prlimit64), SCMP_A0(SCMP_CMP_NE, 0)) && refuse(SCMP_SYS(fcntl), is(1, F_SETOWN)) &&
        refuse(SCMP_SYS(fcntl), is(1, F_SETOWN_EX)) && refuse(SCMP_SYS(ioctl), is(1, FIOSETOWN)) &&
        refuse(SCMP_SYS(ioctl), is(1, SIOCSPGRP));
    return closed && seccomp_load(filter.get()) == 0;
}

} // namespace

void closeInheritedDescriptors(int kept) {
    close_range(STDERR_FILENO + 1, unsigned(kept) - 1, 0);
    close_range(unsigned(kept) + 1, ~0U, 0);
}

bool connectToDisplay() {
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

bool dropRootPrivileges(const char* own) {
    if (geteuid() != 0)
        return true;
    constexpr uid_t nobody = 65534;
    if (*own && chown(own, nobody, nobody) != 0)
        return false;
    // Qt WebEngine's sandbox only works if the process is dumpable. Changing the user has reset that.
    return setgroups(0, nullptr) == 0 && setresgid(nobody, nobody, nobody) == 0 &&
           setresuid(nobody, nobody, nobody) == 0 && prctl(PR_SET_DUMPABLE, 1, 0, 0, 0) == 0;
}

bool enterSandbox(const char* own, int messenger) {
    // The other restrictions also work without namespaces.
    const bool hasNamespaces = enterNamespaces(messenger);
    close(messenger);
    // Landlock and seccomp both require this. It also prevents programs that are started later from gaining
    // privileges.
    prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0);
    const bool isClosed = closeDescriptors(own);
    return filterSystemCalls(messenger >= 0 && hasNamespaces) && isClosed;
}
