#include "FileMessages.h"

#include <algorithm>
#include <cerrno>
#include <sys/socket.h>

namespace {

constexpr size_t maxFiles = 2;

} // namespace

bool sendWith(std::initializer_list<int> files, int connection, const void* message, size_t size) {
    alignas(cmsghdr) char space[CMSG_SPACE(maxFiles * sizeof(int))] = {};
    iovec content{.iov_base = const_cast<void*>(message), .iov_len = size};
    msghdr header{.msg_iov = &content, .msg_iovlen = 1};
    if (files.size() > 0) {
        header.msg_control = space;
        header.msg_controllen = CMSG_LEN(files.size() * sizeof(int));
        auto* const with = CMSG_FIRSTHDR(&header);
        with->cmsg_len = header.msg_controllen;
        with->cmsg_level = SOL_SOCKET;
        with->cmsg_type = SCM_RIGHTS;
        std::ranges::copy(files, reinterpret_cast<int*>(CMSG_DATA(with)));
    }
    return sendmsg(connection, &header, MSG_NOSIGNAL) == ssize_t(size);
}

bool receiveWith(std::span<int> files, int connection, void* message, size_t size) {
    alignas(cmsghdr) char space[CMSG_SPACE(maxFiles * sizeof(int))];
    iovec content{.iov_base = message, .iov_len = size};
    msghdr header{.msg_iov = &content,
                  .msg_iovlen = 1,
                  .msg_control = space,
                  .msg_controllen = CMSG_LEN(files.size_bytes())};
    ssize_t received = 0;
    do
        received = recvmsg(connection, &header, MSG_CMSG_CLOEXEC);
    while (received < 0 && errno == EINTR);
    std::ranges::fill(files, -1);
    if (received != ssize_t(size))
        return false;
    if (const auto* const with = CMSG_FIRSTHDR(&header))
        std::copy_n(reinterpret_cast<const int*>(CMSG_DATA(with)),
                    (with->cmsg_len - CMSG_LEN(0)) / sizeof(int), files.begin());
    return true;
}
