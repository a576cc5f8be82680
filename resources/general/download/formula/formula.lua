-- What the skills do. A skill's row lists its deeds (docs/world.md); this script carries them out and knows
-- no skill by name. It keeps nothing between calls, so that client and server always agree.

local RANDOM_SCALE = 10000
local LAST_POSITION = 9 -- A result names a unit by one digit.
local FRIEND_POSITION = 6

local LOWERED = {attack = true, defense = true, velocity = true, lucky = true, evasion = true}
local STAT_OF_DESCRIPTION = {hp = "hp_max", Velocity = "velocity"}

local function is_chance(name)
    return name == "double_hit" or name == "death_resist" or name:sub(-5) == "_void"
end

-- Who stands where ------------------------------------------------------------------------------------

-- The units of one side, front first. `letter` is the side in a result: "a" the caster's, "b" the other.
local function side_of(document, at_load, letter)
    local side = {living = {}, fallen = {}, at = {}}
    for pos = 1, LAST_POSITION do
        local key = tostring(pos)
        local now = document[key]
        if now then
            local unit = {pos = pos, key = "p" .. key, tag = letter .. key, now = now, base = at_load[key]}
            side.at[pos] = unit
            if pos ~= FRIEND_POSITION or now.sid:find("monster_", 1, true) then
                table.insert(now.hp > 0 and side.living or side.fallen, unit)
            end
        end
    end
    return side
end

local function health_percent(unit)
    return 100 * unit.now.hp / math.max(unit.now.hp_max, 1)
end

local function take(units, count, comes_first)
    local list = {unpack(units)}
    if comes_first then table.sort(list, comes_first) end
    return {unpack(list, 1, math.min(count, #list))}
end

local function is_weaker(a, b)
    local first, second = health_percent(a), health_percent(b)
    return first < second or (first == second and a.pos < b.pos)
end

local function draw(cast)
    cast.drawn = cast.drawn + 1
    return cast.numbers[cast.drawn] or RANDOM_SCALE
end

local TARGETS = {
    self = function(cast) return {cast.own.at[cast.pos]} end,
    same = function(cast) return cast.targets end,
    friends = function(cast) return cast.own.living end,
    weakest_friend = function(cast, count) return take(cast.own.living, count, is_weaker) end,
    fallen = function(cast, count) return take(cast.own.fallen, count) end,
    foes = function(cast) return cast.other.living end,
    first = function(cast, count) return take(cast.other.living, count) end,
    last = function(cast, count) return take(cast.other.living, count, function(a, b) return a.pos > b.pos end) end,
    weakest = function(cast, count) return take(cast.other.living, count, is_weaker) end,
    random = function(cast, count)
        local left, chosen = {unpack(cast.other.living)}, {}
        for i = 1, math.min(count, #left) do chosen[i] = table.remove(left, draw(cast) % #left + 1) end
        return chosen
    end,
}

-- How much ---------------------------------------------------------------------------------------------

-- A number, or "xg1" or "xg2": one of the two values that the skill's description shows.
local function amount_of(cast, value)
    if type(value) ~= "string" then return value or 0 end
    local skill, name = cast.skill, "skill_" .. value
    local factor = skill[name .. "_2"] + skill[name .. "_3"] * ((skill.level or 1) - 1)
    local stat = skill[name .. "_1"]
    return factor * (cast.caster and cast.caster[STAT_OF_DESCRIPTION[stat] or stat] or 100)
end

local function summed_attack(side)
    local sum = 0
    for _, unit in ipairs(side.living) do sum = sum + unit.now.attack end
    return sum
end

local function value_for(cast, deed, unit)
    local value = amount_of(cast, deed.value)
    if deed.of then
        value = value * (deed.of == "dmg" and cast.damage or unit.base[deed.of]) / 100
    elseif not cast.caster and (deed["do"] == "hurt" or deed["do"] == "heal") then
        value = value * summed_attack(cast.own) / 100
    end
    -- The rules round up, and 0.07 * 100 is a hair above 7.
    return math.floor(value + 0.5)
end

-- What happens -----------------------------------------------------------------------------------------

local function section(parent, name)
    parent[name] = parent[name] or {}
    return parent[name]
end

local function add(amounts, key, value)
    amounts[key] = (amounts[key] or 0) + value
end

local function give(effects, name, unit, value, deed)
    section(effects, name)[unit.tag] = {
        value = is_chance(name) and value * RANDOM_SCALE / 100 or value,
        round = deed.round,
        effect = deed.effect,
        condition_type = deed.below and 1,
        condition_val = deed.below,
    }
end

local DEEDS = {
    hurt = function(result, unit, value) add(section(result, "skill_dmg"), unit.key, value) end,
    heal = function(result, unit, value) add(section(result, "add_hp"), unit.key, value) end,
    drain = function(result, unit, value)
        add(section(result, "add_hp"), unit.key, value)
        result.vampire = true
    end,
    energy = function(result, unit, value) add(section(result, "add_energy"), unit.tag, value) end,
    buff = function(result, unit, value, deed) give(section(result, "buff"), deed.name, unit, value, deed) end,
    debuff = function(result, unit, value, deed)
        give(section(result, "debuff"), deed.name, unit, LOWERED[deed.name] and -value or value, deed)
    end,
    set = function(result, unit, value, deed) section(section(result, "set_attr"), deed.name)[unit.key] = value end,
    cleanse = function(result, unit) section(result, "pure")[unit.tag] = 1 end,
    revive = function(result, unit) table.insert(section(result, "revive"), unit.pos) end,
    -- As a buff, so that a cleansing spares it.
    zombie = function(result, unit, value, deed) give(section(result, "buff"), "zombie", unit, value, deed) end,
    kill = function(result, unit, _, deed)
        if health_percent(unit) > (deed.below or 100) then return end
        section(section(result, "effect"), "kill")[unit.tag] = {value = 1}
    end,
}

-- A team skill comes without its row: the server lists that among the members' skills, under stage 0.
local function team_skill(side, name)
    for pos = 1, LAST_POSITION do
        local skills = side.at[pos] and side.at[pos].now.skills
        if skills and skills["0"] and skills["0"][name] then return skills["0"][name] end
    end
end

function run_formula(input)
    local cast = {
        own = side_of(input.team, input.base_team, "a"),
        other = side_of(input.enemy, input.base_enemy, "b"),
        caster = input.fire_idx and input.team[input.fire_idx],
        pos = input.fire_idx and tonumber(input.fire_idx:sub(-1)), -- A spirit's is its master's.
        damage = input.dmg,
        numbers = input.randnum or {},
        drawn = 0,
        targets = {},
    }
    cast.skill = input.skill_info or team_skill(cast.own, input.sname) or {}

    local result = {}
    for _, deed in ipairs(cast.skill.deeds or {}) do
        cast.targets = TARGETS[deed.on](cast, deed.count or 1)
        for _, unit in ipairs(cast.targets) do
            if not deed.chance or draw(cast) <= amount_of(cast, deed.chance) * RANDOM_SCALE / 100 then
                DEEDS[deed["do"]](result, unit, value_for(cast, deed, unit), deed)
            end
        end
    end
    return result
end
