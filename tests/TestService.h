#pragma once

#include "Hosts.h"
#include "Http.h"
#include "MemorySecrets.h"
#include "Service.h"

/// The local service in this process, with the program's addresses pointing to it and its secrets kept in
/// memory.
struct TestService : Service {
    TestService() {
        HttpSession::trust(server.authority());
        const auto host = server.host();
        Hosts::current() = {.api = host, .web = host, .content = host};
    }

    MemorySecrets secrets;
};
