#pragma once

class Service;

namespace service {

// Each function fills an empty area of the service. `populate` calls them in the necessary order.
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
