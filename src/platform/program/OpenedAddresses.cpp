#include "OpenedAddresses.h"

OpenedAddresses& OpenedAddresses::shared() {
    static OpenedAddresses addresses;
    return addresses;
}

#include "moc_OpenedAddresses.cpp"
