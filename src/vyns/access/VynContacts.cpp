#include "VynContacts.h"

Task<VynAccess::Show> VynContacts::load() {
    co_return [this, told = co_await VynContact::load(vyn, session)] { contacts = told; };
}

#include "moc_VynContacts.cpp"
