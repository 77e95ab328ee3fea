#pragma once

class Ability;
class Component;

// Upgrades may finish while another screen is open: the ladder, the map, the result of a level. It then opens
// the tech-upgrade screen until the player has collected them.
struct FinishedUpgrades {
    // Does nothing while a tutorial runs, or when this is under way already. It waits until the upgrade
    // screen is there, and gives up when `asking` has been closed before.
    static void Show(Ability& ability, Component* asking);
};
