#include "backend/QV_Player.h"

#include "backend/QV_User.h"
#include "engine/data/Text.h"

#include <algorithm>

void QV_Player::NoteDevice(const std::string& device, int64_t now)
{
    constexpr size_t most = 10;
    std::vector<std::pair<std::string, std::string>> devices(devicesData.begin(), devicesData.end());
    std::erase_if(devices, [&](const auto& one) { return one.first == device; });
    devices.emplace(devices.begin(), device, std::to_string(now)); // before others of the same second
    const auto usedOn = [](const auto& one) { return Text::ToInt64(one.second).value_or(0); };
    std::ranges::stable_sort(devices, std::ranges::greater(), usedOn);
    if (devices.size() > most) devices.resize(most);
    devicesData.clear();
    for (const auto& [id, time] : devices) devicesData[id] = time;
}

std::shared_ptr<const QV_User> QV_Player::CreateUser() const
{
    auto user = std::make_shared<QV_User>();
    static_cast<QV_Account&>(*user) = *this;
    return user;
}
