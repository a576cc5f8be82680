#pragma once

// Where the game begins: where a guide was left, where the notification that opened the game points, at the
// day's check-in, or else in the city.
enum class FirstScene {
    FirstBattle,
    SecondBattle,
    City,
    Stages,  // Those of the first scene of the campaign.
    DriftMapWithEye,
    DriftBoss,
    Drift,
    Farm,
    Kitchen,
    SpiritExchange,
    Bathhouse,
    GuildGuard,
    Expeditions,
    Tasks,
    CheckIn
};

FirstScene chooseFirstScene();
void openFirstScene(FirstScene scene);
