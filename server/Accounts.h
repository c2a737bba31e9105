// Account names and passwords, with which a user can be found again from another device.
#pragma once

#include <string>

class Store;

/// The user id behind a name; empty for an unknown name or a wrong password.
std::string userOf(Store& store, const std::string& name, const std::string& password);
