#pragma once

#include "platform/reflect/Enum.h"

// The sounds that scenes and levels play by type. Which clip each one is, and which source plays it, stands
// in the template of the AudioController.
ENUM(AudioType, None, AMBIENT, MUSIC, SFX_UI, SFX_ST, SFX_HO_BLT_cap_001, SFX_HO_BLT_cap_002,
     SFX_HO_BLT_lif_001, SFX_HO_BLT_lif_002, SFX_HO_BLT_Swi_001, SFX_HO_CMD_cash_001, SFX_HO_CMD_fre_001,
     SFX_HO_CMD_idl_001, SFX_HO_CMD_idl_002, SFX_HO_DRN1_cap_001, SFX_HO_DRN2_cap_001, SFX_HO_DRN3_cap_001,
     SFX_HO_DRN4_cap_001, SFX_HO_DRN_cap_002, SFX_HO_DRN_pro_001, SFX_HO_DRN_pro_002, SFX_HO_DRN_use_001,
     SFX_HO_WHS_cap_001, SFX_HO_WHS_cap_002, SFX_HO_WHS_cash_001, SFX_HO_WHS_pro_001, SFX_HO_WHS_pro_002,
     AMB_BaliStudio, AMB_FelixBombedHouse, AMB_InsideAmbulance, AMB_KeyWestHarbour, AMB_FelixBombedHouseHigh,
     AMB_FoggyIsland, ST_SFX_Boom, ST_SFX_ZAP, ST_SFX_FLYBY, HO_SFX_DRN_Wrong_001, AS_ST_sfx_phone_Vibrate,
     AMB_BernsteinAppt, AMB_ChristianCarRain, AMB_MarcoOffice, AMB_Tuleesi, AMB_Vol_Hol_Keyboard, AMB_WigRoom,
     AMB_MarcoOffice_L, AMB_ChristianCarRain_R, AMB_FelixBombedHouse_L, AMB_Vol_Hol_Keyboard_R,
     AMB_KeyWestHarbour_L, AMB_FelixBombedHouseHigh_R, AMB_FoggyIsland_L, AMB_InsideAmbulance_L,
     AMB_BernsteinAppt_L, AMB_Vol_Hol_Keyboard_L, AMB_WigRoom_R, SFX_HO_Click_WRONG, SFX_HO_ClickSuccess_00,
     SFX_HO_ClickSuccess_01, SFX_HO_ClickSuccess_02, SFX_HO_ClickSuccess_03, SFX_HO_ClickSuccess_04,
     SFX_HO_ClickSuccess_05, SFX_HO_ClickSuccess_06, ST_SFX_Splash, ST_SFX_Run, ST_SFX_Demon, AMB_TownHouse,
     AMB_TownHouse_L, SFX_HO_Brilliant, SFX_HO_YouMadeIt, SFX_HO_Failed)
