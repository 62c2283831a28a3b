#include "VynCLI.h"

Task<> VynCLI::install(VynCLI cli) {
    if (!cli.installed())
        throw Failure(Failure::Kind::install);
    co_return;
}
