#pragma once

class Service;

namespace service {

// Each fills one area that is empty, in this order.
void makeSamplePeople(Service& service);
void makeSampleAgents(Service& service);
void makeSampleChats(Service& service);
void makeSampleNotices(Service& service);
void makeSampleContacts(Service& service);
void makeSamplePosts(Service& service);
void makeSampleAgentWork(Service& service);
void makeSampleVault(Service& service);
void makeSampleLibrary(Service& service);
void makeSampleCrowd(Service& service);

} // namespace service
