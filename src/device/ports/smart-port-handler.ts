import type { ClientSet } from '#native'

enum HubType {
  Acroname = 1,
  Generic,
}

/** Switches one port of a smart hub, and reads what flows through it. */
export class SmartPortHandler {
  private readonly hubType = HubType.Acroname

  constructor(
    private readonly deviceHandle: string,
    private readonly logicalPortOnHub: number,
    private readonly clients: ClientSet,
  ) {}

  get deviceHandleName(): string {
    return this.deviceHandle
  }

  enable() {
    return this.clients.acroname.enablePort(this.deviceHandle, this.hubType, this.logicalPortOnHub)
  }

  disable() {
    return this.clients.acroname.disablePort(this.deviceHandle, this.hubType, this.logicalPortOnHub)
  }

  getCurrent() {
    return this.clients.acroname.getCurrent(this.deviceHandle, this.hubType, this.logicalPortOnHub)
  }

  getVoltage() {
    return this.clients.acroname.getVoltage(this.deviceHandle, this.hubType, this.logicalPortOnHub)
  }
}
